namespace Tyrmoria.Client;

/// <summary>The notice for a player who can't pay with a material: which one is missing, and where more of it comes from.</summary>
public static class MissingMaterial
{
    public static string Words(string? id)
    {
        MaterialData? material = MaterialsDataStorage.Instance.GetById(id);
        return material?.MaterialType switch
        {
            MaterialType.HeroEssence => Localization.Get("alert_need_essence"),
            MaterialType.GuildCoin => Localization.Get("alert_need_coins"),
            MaterialType.PvpToken => With("source_arena"),
            MaterialType.BossToken => With("source_boss"),
            MaterialType.TowerCoin => With("source_tower"),
            MaterialType.Gem => With("source_dungeons"),
            MaterialType.AwakeSoul => With("source_red_stars"),
            _ => With("source_missions"),
        };

        string With(string source) => Localization.Format("alert_need_tokens", material?.GetFullName() ?? "", Localization.Get(source));
    }
}
