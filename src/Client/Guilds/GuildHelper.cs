using System.Text.RegularExpressions;

namespace Tyrmoria.Client;

/// <summary>Shared by the screens that deal with guilds.</summary>
public static partial class GuildHelper
{
    // \z, because $ also matches before a final line break.
    [GeneratedRegex(@"^[0-9A-Za-z ]+\z")]
    private static partial Regex Name { get; }

    [GeneratedRegex(@"^[0-9A-Za-z @/""\-:.,!?()]+\z")]
    private static partial Regex Text { get; }

    extension(Helper)
    {
        /// <summary>A neighbours' guild has a name in every language; a player's guild keeps the name that it was given.</summary>
        /// <param name="told">the name as the server sends it</param>
        public static string GetGuildName(string? told) => !string.IsNullOrEmpty(told)
            && Localization.TryGetTranslation($"guild_name_{told.Replace(' ', '_').ToLowerInvariant()}", out string name) ? name : told ?? "";

        public static bool CheckGuildNameInput(string text) => Name.IsMatch(text);
        public static bool CheckGuildTextInput(string text) => Text.IsMatch(text);

        public static string GetGuildPrivacyLocalized(GuildPrivacyType privacy) => privacy switch
        {
            GuildPrivacyType.Open => Localization.Get("guild_type_open"),
            GuildPrivacyType.Private => Localization.Get("guild_type_private"),
            GuildPrivacyType.Application => Localization.Get("guild_type_apply"),
            _ => "",
        };

        /// <summary>For the case that the server says that the player has no guild any more.</summary>
        public static void ClearGuildWithAlert(Action? hidden = null)
        {
            string? lost = PlayerProfile.Instance.GuildName;
            PlayerProfile.Instance.ClearGuild();
            if (string.IsNullOrEmpty(lost)) Helper.NotifyGuildRequire(hidden);
            else Navigator.Current.Toast(Localization.Format("guild_lost", UIHelper.EscapeRichText(lost)), hidden);
        }

        /// <summary>Says what the player has to do before guilds open: win a mission, or repair the Guild Hall.</summary>
        public static string GetWhatOpensGuilds() => Helper.GetWhatOpens(BaseBuildingType.castle, "need_to_repair_guild");

        /// <summary>Tells the player where to find a guild, or what to do first.</summary>
        public static void NotifyGuildRequire(Action? hidden = null)
        {
            if (PlayerProfile.Instance.IsGuildAvailable())
            {
                Navigator.Tell("guild_need_membership", hidden);
                return;
            }
            if (Helper.IsBuildingUnlocked(BaseBuildingType.castle))
            {
                Navigator.Current.Toast(Helper.GetWhatOpensGuilds(), hidden);
                return;
            }
            MissionData? mission = MissionsDataStorage.Instance.GetById(GameData.Instance.GuildData.RequiredMission);
            Navigator.Current.Toast(Localization.Format("guild_need_membership_hint", mission?.GetMissionNumber() ?? 0), hidden);
        }
    }
}
