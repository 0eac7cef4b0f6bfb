using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The sets whose bonus the hero has, and what they give.</summary>
public sealed class EquippedSetsView : BehaviourOn<Widget>
{
    [FromLayout] Icon[] m_SetIcons = null!;
    [FromLayout] Popover m_DescriptionBack = null!;
    [FromLayout] Label m_Description = null!;

    HeroModel? m_Unit;

    public void ShowEquippedSets(HeroModel? hero)
    {
        m_Unit = hero;
        for (int i = 0; i < m_SetIcons.Length; i++)
        {
            bool isShown = i < (hero?.Sets.Count ?? 0);
            m_SetIcons[i].SetActive(isShown);
            m_SetIcons[i].Drawing = isShown ? hero!.Sets[i].Icon : null;
        }
    }

    void ShowSetsInfo()
    {
        if (m_Unit is not { Sets.Count: > 0 }) return;
        m_Description.Text = string.Join("\n", m_Unit.Sets.Select(static set => set.Description));
        m_DescriptionBack.Open(Home);
    }
}
