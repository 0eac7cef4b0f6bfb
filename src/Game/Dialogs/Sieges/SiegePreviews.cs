/*
 * Sets up a made-up siege and opens the siege dialogs on it. SampleSiege.Enter scripts the
 * server's replies and then gives the player's inventory and SiegeManager matching values, so that
 * what a dialog fetches fits what the manager has already been told. The preview classes register
 * named cases in Describe. Each case enters the sample before it shows its dialog, because the
 * dialogs read the profile and the manager as they open.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A siege on the sample player's evening: the player's guild fights at three places and holds one.</summary>
static class SampleSiege
{
    /// <summary>
    /// Shares its index with s_Emblems, so both need the same length and order. One name contains
    /// markup characters.
    /// </summary>
    static readonly string[] s_Guilds =
    [
        "Five More Minutes", "The Long Lunch", "Gate Keepers", "<b>Slow and Sure</b>", "The Night Owls", "Spare Chairs", "Friendly Thunder"
    ];
    static readonly string[] s_Emblems = ["emblem_lantern", "emblem_spoons", "emblem_key", "emblem_tower", "emblem_hawk", "emblem_leaf", "emblem_boar"];
    /// <summary>
    /// A rating of -1 stands for a member without one, as in SiegeRatingInfo. There are five
    /// members, so the usual seven fighters still give five rows here.
    /// </summary>
    static readonly (string Name, string Avatar, int Rating)[] s_Members =
    [
        ("Tardolo", "edge", 1340), ("Inkalu", "saril", 1120), ("Grumpy Plum", "avatar_hedgehog", 980),
        ("Wil", "wil", 1284), ("Two Left Boots of the Slow Marsh", "tolk", -1)
    ];

    /// <summary>
    /// Throws if no episode has this number.
    /// </summary>
    public static EpisodeData Episode(int number) => EpisodesDataStorage.Instance.Records.First(episode => episode.Number == number);

    /// <summary>
    /// Measures the localized names anew at each call. Episodes numbered 0 or below don't count.
    /// </summary>
    public static EpisodeData LongestName =>
        EpisodesDataStorage.Instance.Records.Where(static episode => episode.Number > 0).MaxBy(static episode => Localization.Get(episode.Name!).Length)!;

    /// <param name="attempts">that were used today</param>
    /// <param name="more">further scripted replies</param>
    /// <param name="attacked">how many places the guild attacks</param>
    public static void Enter(int attempts = 1, int attacked = 3, int fighters = 7, int tokens = 4,
        bool isPeace = false, (string Action, Func<JsonObject, JsonObject?> Reply)[]? more = null)
    {
        // The damage falls with the position: 2,481,300, then 1,240,650, then 827,100 for the
        // first three guilds. With no fighters both ratings are empty and the total is 0. The
        // number of fighters must not exceed the seven guild names, which are read by index. The
        // info reply leaves out "is_besieged", so StartSiegeDialog derives it from the total
        // damage.
        SampleArena.Enter(change: told => told["episode_siege_attempts"] = attempts, answers:
        [
            ("EPISODES.SIEGE.LIST", _ => List(attacked)),
            ("EPISODES.SIEGE.GUILD", _ => Besieged(attacked, isPeace)),
            ("EPISODES.SIEGE.EPISODE.INFO", _ => new() { ["damage_multiplier_step"] = attacked, ["total_damage"] = fighters == 0 ? 0 : 2_481_300.5 }),
            ("EPISODES.SIEGE.RATINGS.GLOBAL", _ => Rating(Enumerable.Range(0, fighters).Select(static at => new JsonObject
            {
                ["guild_id"] = at == 0 ? "five_more_minutes" : $"guild-{at}", ["guild_name"] = s_Guilds[at],
                ["guild_avatar"] = FixedIds.Of(s_Emblems[at]), ["damage"] = 2_481_300 / (at + 1),
            }))),
            ("EPISODES.SIEGE.RATINGS.GUILD", _ => Rating(s_Members.Take(fighters).Select(static (member, at) => new JsonObject
            {
                ["user_id"] = $"person-{at}", ["name"] = member.Name, ["avatar_skin_id"] = FixedIds.Of(member.Avatar),
                ["rating"] = member.Rating, ["damage"] = 1_040_000 / (at + 1),
            }))),
            ("EPISODES.SIEGE.BATTLE.START.PRECHECK", static _ => []), .. more ?? [],
        ]);
        string medal = GameData.Instance.Global.SiegeTokenId;
        // Takes away the whole stock first, so that the player ends up with exactly the given
        // number of tokens, whatever the sample profile had.
        PlayerProfile.Instance.Inventory.RemoveMaterial(medal, PlayerProfile.Instance.Inventory.GetMaterialsAmount(medal));
        PlayerProfile.Instance.Inventory.AddMaterial(medal, tokens);
        SiegeManager.Instance.Reset();
        SiegeManager.Instance.UpdateSeasonMapInfo(List(attacked));
        // List carries the season without peace, so the peaceful one has to be told after it, or
        // it would be overwritten.
        if (isPeace) SiegeManager.Instance.UpdateSeasonInfo(Season(isPeace));
        SiegeManager.Instance.UpdateEpisodesUnderSiege(Places(attacked));
    }

    /// <summary>
    /// Peace moves only the end, by three and a half days. The pause before the next siege thus
    /// grows from a day and a half to five days.
    /// </summary>
    static JsonObject Season(bool isPeace = false) =>
        new()
        {
            ["id"] = "2026-05-12", ["current_start"] = "2026-05-12T08:00:00Z",
            ["current_end"] = isPeace ? "2026-05-14T08:00:00Z" : "2026-05-17T20:00:00Z", ["next_start"] = "2026-05-19T08:00:00Z"
        };

    /// <summary>
    /// Counts up from episode 9: three places are 9, 10 and 11, and zero gives an empty array.
    /// </summary>
    static JsonArray Places(int count) => [.. Enumerable.Range(9, count).Select(static number => (JsonNode)Episode(number).Id)];
    /// <summary>
    /// The places are bare ids here, while List describes each one with an object.
    /// </summary>
    public static JsonObject Besieged(int count, bool isPeace) =>
        new() { ["season"] = Season(isPeace), ["damage_multiplier_step"] = count, ["episodes"] = Places(count) };
    /// <summary>
    /// Copying the rows into the array runs the lazy query. A JSON node can have only one parent,
    /// so each reply needs newly made rows.
    /// </summary>
    static JsonObject Rating(IEnumerable<JsonObject> rows) => new() { ["rating"] = new JsonArray([.. rows]) };

    static JsonObject List(int attacked) => new()
    {
        ["season"] = Season(), ["damage_multiplier_step"] = attacked,
        // Two places in a row belong to the same guild, and every eighth place to none.
        ["episodes"] = new JsonArray([.. EpisodesDataStorage.Instance.Records.Where(static episode => episode.Number > 0).Select(static episode =>
        {
            JsonObject told = new() { ["id"] = episode.Id };
            int guild = episode.Number / 2 % s_Guilds.Length;
            // Episode 12 gives 12 / 2 % 7 = 6, the last guild, and episode 14 wraps round to the
            // first. Name and emblem use the same index, and without a guild both keys are
            // missing.
            if (episode.Number % 8 != 0) (told["guild_name"], told["guild_avatar"]) = (s_Guilds[guild], FixedIds.Of(s_Emblems[guild]));
            return told;
        })]),
    };
}

sealed class StartSiegeDialogPreview : Preview
{
    static void Show(int episode) => Dialog<StartSiegeDialog>().Show(SampleSiege.Episode(episode));

    protected override void Describe()
    {
        Add("usual", static () => { SampleSiege.Enter(); Show(12); });
        // The switch to the members waits, because the dialog selects the first tab itself when
        // the episode info arrives, and that would undo an earlier switch.
        Add("members, medals",
            static () => { SampleSiege.Enter(attempts: 3); Show(9); Later.Do(0.3f, static () => Dialog<StartSiegeDialog>().OnClickTab(1)); }, 1);
        // No damage and empty lists bring up the note that nobody has fought yet.
        Add("nobody yet, no medal", static () => { SampleSiege.Enter(attempts: 5, attacked: 0, fighters: 0, tokens: 0); Show(14); });
        Add("many walls", static () => { SampleSiege.Enter(attacked: 7); Show(SampleSiege.LongestName.Number); });
    }
}

sealed class SiegeRatingsDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("guilds", static () => { SampleSiege.Enter(); Dialog<SiegeRatingsDialog>().Show(SampleSiege.Episode(9).Id); });
        Add("members", static () =>
        {
            SampleSiege.Enter();
            Dialog<SiegeRatingsDialog>().Show(SampleSiege.Episode(9).Id);
            // Has to follow Show, which always starts with the guilds. Without force it still
            // works, because the tab is a different one.
            Dialog<SiegeRatingsDialog>().SelectTab(SiegeRatingTab.Guild, force: false);
        });
        Add("nobody", static () => { SampleSiege.Enter(fighters: 0); Dialog<SiegeRatingsDialog>().Show(SampleSiege.Episode(9).Id); });
    }
}

sealed class SiegeInfoDialogPreview : Preview
{
    /// <summary>
    /// Takes a function instead of an episode, because some cases look the episode up in the map or
    /// in SiegeManager. It is called in the delayed step, after the sample has been entered and the
    /// map created.
    /// </summary>
    static void Show(Func<EpisodeData> episode)
    {
        SampleSiege.Enter();
        MapScene.Create();
        Later.Do(0.2f, () => Dialog<SiegeInfoDialog>().Show(episode()));
    }

    protected override void Describe()
    {
        Add("usual", static () => Show(static () => SampleSiege.Episode(12)), 2);
        // Finds one of the places 9 to 11 that Enter has reported to the manager, and would throw
        // if there were none.
        Add("where the guild fights",
            static () => Show(static () => EpisodesDataStorage.Instance.Records.First(static episode => SiegeManager.Instance.IsEpisodeUnderSiege(episode.Id))),
            2);
        // An episode that the map doesn't show counts as 0, so it can't win against one with a
        // positive position.
        Add("at the right edge", static () =>
            Show(static () => EpisodesDataStorage.Instance.Records.MaxBy(static episode => Map.Instance!.GetEpisode(episode.Id)?.EpisodeCenter.X ?? 0)!), 2);
        Add("a long name", static () => Show(static () => SampleSiege.LongestName), 2);
        Add("the next mission", static () => Show(static () => PlayerProfile.Instance.GetLastNonCompletedEpisode()!), 2);
    }
}
