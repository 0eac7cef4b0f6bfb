using System.Text.RegularExpressions;

namespace Tyrmoria.Client;

/// <summary>What several screens need of guilds.</summary>
public static partial class GuildHelper
{
    // \z, because $ lets a last line break through.
    [GeneratedRegex(@"^[0-9A-Za-z ]+\z")]
    private static partial Regex Name { get; }

    [GeneratedRegex(@"^[0-9A-Za-z @/""\-:.,!?()]+\z")]
    private static partial Regex Text { get; }

    extension(Helper)
    {
        /// <summary>Guilds of neighbours are called something in every language; those of players as these wrote it.</summary>
        /// <param name="told">as the server calls it</param>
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

        /// <summary>The server says that the player has no guild any more.</summary>
        public static void ClearGuildWithAlert(Action? hidden = null)
        {
            string? lost = PlayerProfile.Instance.GuildName;
            PlayerProfile.Instance.ClearGuild();
            if (string.IsNullOrEmpty(lost)) Helper.NotifyGuildRequire(hidden);
            else Navigator.Current.Toast(Localization.Format("guild_lost", UIHelper.EscapeRichText(lost)), hidden);
        }

        /// <summary>What stands between the player and all guilds: a mission, or the ruins of their hall.</summary>
        public static string GetWhatOpensGuilds() => Helper.GetWhatOpens(BaseBuildingType.castle, "need_to_repair_guild");

        /// <summary>Where a guild is found, or what has to be done before.</summary>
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
