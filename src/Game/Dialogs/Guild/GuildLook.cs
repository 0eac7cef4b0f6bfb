namespace Tyrmoria.Game;

/// <summary>How guilds look wherever they are shown.</summary>
static class GuildLook
{
    /// <summary>Shows an emblem; null stands for the default one. If this version doesn't know the emblem, the picture stays as it was.</summary>
    public static void ShowEmblem(this Icon icon, string? id)
    {
        GuildIconData? emblem = id is null ? GuildIconsDataStorage.Instance.DefaultIcon : GuildIconsDataStorage.Instance.GetById(id);
        if (emblem is not null) icon.Drawing = ResourcesHelper.GetSprite(emblem.GetIconPath());
    }

    public static void ShowCountry(this Icon flag, Label name, string? id)
    {
        CountryData? country = id is null ? CountriesDataStorage.Instance.DefaultCountry : CountriesDataStorage.Instance.GetById(id);
        if (country is null) return;
        flag.Drawing = ResourcesHelper.GetSprite(country.GetFlagIconPath());
        name.Text = Localization.Get(country.Name ?? "");
    }

    /// <summary>Guilds that the server simulates have a translated motto. Players' guilds have it as it was written.</summary>
    public static string MottoOf(GuildInfo guild) =>
        guild.Description is { } motto && motto.StartsWith("motto_", StringComparison.Ordinal) ? Localization.Get(motto) : guild.Description ?? "";

    public static void ShowPrivacy(this Label label, GuildPrivacyType privacy)
    {
        label.Text = Helper.GetGuildPrivacyLocalized(privacy);
        label.Tone = privacy switch { GuildPrivacyType.Open => "moss", GuildPrivacyType.Private => "red", _ => "rust" };
    }
}
