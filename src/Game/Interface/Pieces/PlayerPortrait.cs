using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A player as others know him: one of his heroes or an avatar, and the account's level.</summary>
public sealed class PlayerPortrait : Behaviour
{
    [FromLayout] Portrait m_Frame = null!;
    [FromLayout] Icon m_Avatar = null!;
    [FromLayout] Plaque m_LevelText = null!;

    public void Show(string? avatarId, int level)
    {
        UnitData? hero = UnitsDataStorage.Instance.GetById(avatarId);
        m_Frame.Figure = hero?.TemplateName;
        m_Frame.Rarity = hero is null ? 1 : ResourcesHelper.GetUnitFrame(hero.Rarity);
        m_Avatar.Drawing = hero is null ? ResourcesHelper.GetSprite(PlayerAvatarsDataStorage.Instance.GetById(avatarId)?.GetIconPath()) : null;
        m_LevelText.SetActive(level > 0);
        m_LevelText.Text = UIHelper.FormatLongNumber(level);
    }
}
