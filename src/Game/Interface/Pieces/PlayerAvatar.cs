namespace Tyrmoria.Game;

/// <summary>A player's picture: the head of a hero, or a drawing in a frame of its own.</summary>
public sealed class PlayerAvatar : Behaviour
{
    [FromLayout] Portrait m_Hero = null!;
    [FromLayout] Widget m_Frame = null!;
    [FromLayout] Icon m_Picture = null!;

    /// <param name="id">the id of a unit or of an avatar; an unknown one looks like the first avatar</param>
    public void Show(string? id)
    {
        UnitData? hero = UnitsDataStorage.Instance.GetById(id);
        m_Hero.SetActive(hero is not null);
        m_Frame.SetActive(hero is null);
        if (hero is not null) (m_Hero.Figure, m_Hero.Rarity) = (hero.TemplateName, ResourcesHelper.GetUnitFrame(hero.Rarity));
        else m_Picture.Drawing = PictureOf(id);
    }

    /// <summary>
    /// The drawing of an avatar. An unknown id, perhaps from a newer version of the game, gives the first avatar, so that every player has a picture.
    /// </summary>
    public static string? PictureOf(string? id)
    {
        PlayerAvatarsDataStorage avatars = PlayerAvatarsDataStorage.Instance;
        return ResourcesHelper.GetSprite((avatars.GetById(id) ?? avatars.Records.FirstOrDefault())?.GetIconPath());
    }
}
