/*
 * Shows how a battle ended and offers another one. Show stores the contexts and the outcome, fills
 * the texts and portraits, then opens the dialog and starts its animation. The stored contexts are
 * needed again in OnClickAgain, which asks the game state for a restart.
 */
using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The result of a battle outside of the campaign: one word, the heroes who fought, and a button to fight again.</summary>
public sealed class BattleResultDialog : BaseDialog
{
    [FromLayout] Label m_Word = null!;
    [FromLayout] Label m_Text = null!;
    [FromLayout] Widget m_Army = null!;
    [FromLayout] Portrait[] m_Heroes = null!;

    Contexts? m_Contexts;
    bool m_IsVictory;

    /// <summary>
    /// Depends on m_IsVictory, so Show(contexts, isVictory) sets that field before it opens the
    /// dialog.
    /// </summary>
    protected override string OpenSound => m_IsVictory ? "Sounds/UI/jingle_win" : "Sounds/UI/jingle_loose";

    public void Show(Contexts contexts, bool isVictory)
    {
        (m_Contexts, m_IsVictory) = (contexts, isVictory);
        m_Word.Text = Localization.Get(isVictory ? "battle_victory" : "battle_defeat");
        m_Word.Style = isVictory ? "triumph" : "defeat";
        m_Text.Text = Localization.Get(isVictory ? "battle_victory_text" : "battle_defeat_text");
        if (Object is ResultFrame frame) frame.Light = isVictory ? "gold" : "dusk";
        ShowHeroes(contexts.meta.playerSquads.List, isVictory);
        Show();
        Appear();
    }

    /// <summary>The word drops onto the field, then the rest fades in.</summary>
    void Appear()
    {
        // The start values must be set before the animations, which run from them: the word
        // shrinks from double size in 0.5 s, the rest begins at 0.3 s and is fully visible at 1.1
        // s.
        m_Word.Scale = new Vector2(2);
        m_Word.Alpha = m_Text.Alpha = m_Army.Alpha = 0;
        m_Word.ScaleTo(1, 0.5f).WithEase(Ease.OutBack).InRealTime();
        m_Word.FadeTo(1, 0.25f).InRealTime();
        m_Text.FadeTo(1, 0.8f).After(0.3f).InRealTime();
        m_Army.FadeTo(1, 0.8f).After(0.3f).InRealTime();
    }

    void ShowHeroes(IReadOnlyList<ISquad> squads, bool isVictory)
    {
        for (int i = 0; i < m_Heroes.Length; i++)
        {
            // Portraits without a squad get null and are hidden: with nine portraits and five
            // squads the last four vanish. Squads beyond the number of portraits are not shown.
            UnitData? data = i < squads.Count ? UnitsDataStorage.Instance.GetById(squads[i].GetUnitId()) : null;
            m_Heroes[i].SetActive(data is not null);
            if (data is null) continue;
            m_Heroes[i].Figure = data.GetIconPath();
            m_Heroes[i].Grey = !isVictory;
            m_Heroes[i].Rarity = ResourcesHelper.GetUnitFrame(data.Rarity);
        }
    }

    public void OnClickAgain()
    {
        Hide();
        // Without contexts or a state the dialog only closes.
        if (m_Contexts is { gameState.hasState: true } contexts) contexts.gameState.ReplaceRestartGame(null);
    }

    protected internal override void OnClickAndroidBackButton() => OnClickAgain();
}
