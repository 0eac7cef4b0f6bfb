namespace Tyrmoria.Game;

/// <summary>A player in a row among others: one of the player's heroes or an avatar in the ring of the league, and the level.</summary>
public sealed class PlayerPortrait : Behaviour
{
    [FromLayout] Portrait m_Frame = null!;
    [FromLayout] Icon m_Avatar = null!;
    [FromLayout] Plaque m_LevelText = null!;

    /// <param name="league">1 to 5 colours the ring; 0 leaves it to the hero's rarity</param>
    public void Show(string? avatarId, int level, int league = 0)
    {
        UnitData? hero = UnitsDataStorage.Instance.GetById(avatarId);
        m_Frame.Figure = hero?.TemplateName;
        m_Frame.Rarity = league > 0 ? league : hero is null ? 1 : ResourcesHelper.GetUnitFrame(hero.Rarity);
        m_Avatar.Drawing = hero is null ? PlayerAvatar.PictureOf(avatarId) : null;
        m_LevelText.SetActive(level > 0);
        m_LevelText.Text = UIHelper.FormatLongNumber(level);
    }
}
