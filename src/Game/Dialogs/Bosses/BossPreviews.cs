/*
 * Shows the world boss screens with made-up server replies. SampleBosses.Enter registers an answer
 * for each request, loads the boss list into WorldBossesManager and returns its missions, of which
 * the previews take index 0 as the wounded boss and 1 as the untouched one. It has to run before a
 * dialog or the map opens, because these read the manager or send requests at once. The outcome
 * previews also build a BossGain, with or without the server's account of the blow.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Sample data of two world bosses: one is wounded, the other has just come and is untouched.</summary>
static class SampleBosses
{
    /// <summary>
    /// These ids also select the data: Boss picks the end time by Fresh, and the GUILDS.BOSS.INFO
    /// answer picks level and damage by Wounded.
    /// </summary>
    const string Wounded = "sector_1 wounded", Fresh = "sector_3 fresh";

    static readonly (string Name, string Emblem)[] s_Guilds =
    [
        ("Friendly Thunder", "emblem_boar"), ("Quiet Giants", "emblem_mask"), ("Five More Minutes", "emblem_lantern"),
        ("<b>Bold & Brave</b>", "emblem_bell"), ("Wet Boots", "emblem_mushroom"),
        ("The Night Owls", "emblem_hawk"), ("Iron Porridge", "emblem_anvil"),
    ];

    /// <summary>
    /// Share is the damage at stage 1, in percent. Shares divides it by the stage, so 0.4 becomes
    /// about 0.04 at stage 9, small enough for the "&lt; 0.1" case of BossLook.Share.
    /// </summary>
    static readonly (string Name, string Avatar, int Rating, double Share)[] s_Members =
    [
        ("Tardolo", "avatar_moon", 1630, 31.24), ("Linnet", "maren", 1284, 18.6), ("<i>Inka Snow", "avatar_fox", 1410, 12.5),
        ("Grumpy Plum", "avatar_boot", -1, 4.1), ("Klavo", "avatar_log", 980, 0.4),
    ];

    /// <summary>
    /// The place is the first spawn on land in the given sector, and First throws if there is none.
    /// The end times are fixed, and WorldBossMissionDialog refuses a boss whose end isn't after
    /// ServerTime.UtcNow.
    /// </summary>
    static JsonObject Boss(string id, string boss, string place, int stage, double progress, int attempts) => new()
    {
        ["mission_id"] = id, ["reference_id"] = boss, ["stage"] = stage, ["attempts"] = attempts, ["progress"] = progress,
        ["spawn_id"] = SpawnsDataStorage.Instance.Records
            .First(spawn => !spawn.IsOnWater && EpisodesDataStorage.Instance.GetById(spawn.EpisodeId)?.SectorId == FixedIds.Of(place)).Id,
        ["mission_end"] = id == Fresh ? "2026-05-16T12:00:00Z" : "2026-05-14T22:41:09Z",
    };

    static JsonObject List(int attempts) => new()
    {
        ["world_bosses"] = new JsonArray(Boss(Wounded, "great_titan", "sector_1", 3, 37.5, attempts), Boss(Fresh, "great_furnace", "sector_3", 1, 0, 0)),
    };

    /// <summary>
    /// Stages fall by two per guild, from 12 down to 0 for the seventh, which also gets rank -1
    /// instead of 7. A count above seven still gives seven guilds.
    /// </summary>
    public static JsonObject Leaders(int count = 7) => new()
    {
        ["leaders"] = new JsonArray([.. s_Guilds.Take(count).Select(static (guild, i) => new JsonObject
        {
            ["rank"] = i == 6 ? -1 : i + 1, ["stage"] = Math.Max(0, 12 - 2 * i),
            ["name"] = guild.Name, ["avatar_id"] = guild.Emblem, ["guild_id"] = $"guild-{i}",
        })]),
    };

    /// <summary>
    /// Zero stages give an empty array, which the "nobody" preview uses.
    /// </summary>
    static JsonObject Shares(int stages) => new()
    {
        ["stages"] = new JsonArray([.. Enumerable.Range(1, stages).Select(static stage => new JsonObject
        {
            ["stage"] = stage,
            ["players"] = new JsonArray([.. s_Members.Select((member, i) => new JsonObject
            {
                ["progress"] = member.Share / stage, ["player_name"] = member.Name, ["id"] = $"member-{i}",
                ["rating"] = member.Rating, ["avatar_id"] = FixedIds.Of(member.Avatar),
            })]),
        })]),
    };

    /// <summary>
    /// At most one fall counts as paid: 0 falls give 0, 3 falls give 1. WorldBossOutcome words the
    /// letter with the reward differently when nothing is paid.
    /// </summary>
    public static JsonObject TellGain(int falls) => new()
    {
        ["guild"] = new JsonArray(Amount("guild_key", 3), Amount("cornerstone", 12)),
        ["each_fall"] = new JsonArray(Amount("gold", 800), Amount("trophy", 2)), ["chest"] = "iron_chest", ["falls"] = falls, ["paid"] = Math.Min(1, falls),
    };

    static JsonObject Amount(string id, int amount) => new() { ["id"] = FixedIds.Of(id), ["amount"] = amount };

    /// <param name="attempts">fights that the player has used up against the first boss</param>
    /// <param name="fighters">members of the guild who are fighting there now</param>
    public static WorldBossMissionInfo[] Enter(int attempts = 1, int stages = 3, params string[] fighters)
    {
        SampleArena.Enter(answers:
        [
            ("EPISODES.SIEGE.LIST", static _ => new() { ["code"] = ErrorCode.NoSiegeSeason }),
            ("EPISODES.SIEGE.GUILD", static _ => SampleSiege.Besieged(0, isPeace: true)),
            ("SCOUT.SHARED.LIST", static _ => new() { ["missions"] = new JsonArray() }), ("GUILDS.BOSS.LIST", _ => List(attempts)),
            ("GUILDS.BOSS.RATINGS.INPUT", _ => Shares(stages)), ("GUILDS.BOSS.START.PRECHECK", static _ => []),
            ("GUILDS.BOSS.INFO", asked =>
            {
                // Built anew for each request, since a JsonNode can have only one parent.
                JsonObject told = TellGain(falls: 0);
                told["fighters"] = new JsonArray([.. fighters.Select(static name => (JsonNode)name)]);
                // Repeats the values from List, because the dialog updates the mission from this
                // reply after opening and would otherwise jump to another health.
                told["world_boss"] = (string)asked["mission_id"]! == Wounded
                    ? new JsonObject { ["stage"] = 3, ["progress"] = 37.5 } : new JsonObject { ["stage"] = 1, ["progress"] = 0 };
                return told;
            }),
        ]);
        // Fills the manager directly, so the missions can be read on the next line without waiting
        // for a request.
        WorldBossesManager.Instance.UpdateBossMissionsInfo(List(attempts));
        return [.. WorldBossesManager.Instance.Missions];
    }
}

sealed class WorldBossMissionDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("wounded", static () => Dialog<WorldBossMissionDialog>().Show(SampleBosses.Enter()[0]));
        Add("untouched", static () => Dialog<WorldBossMissionDialog>().Show(SampleBosses.Enter()[1]));
        Add("for crystals", static () => Dialog<WorldBossMissionDialog>().Show(SampleBosses.Enter(attempts: 3)[0]));
        Add("somebody fights there", static () => Dialog<WorldBossMissionDialog>().Show(SampleBosses.Enter(fighters: ["Wilhelmina Snow", "Linnet"])[0]));
        // Four fighters are one more than the dialog names, so the hint ends in "+1". The unclosed
        // tag in one name shows whether markup is escaped.
        Add("half the guild fights there", static () => Dialog<WorldBossMissionDialog>()
            .Show(SampleBosses.Enter(fighters: ["Wilhelmina Snow", "<i>Inka Snow", "Grumpy Plum", "Linnet"])[0]));
        Add("no free fight anywhere", static () =>
        {
            // The first boss has used up its tries, and the loop uses up those of the second,
            // whatever their number. Only when no boss has a free try does the dialog count down
            // to the next one.
            WorldBossMissionInfo[] bosses = SampleBosses.Enter(attempts: 3);
            while (bosses[1].GetFreeAttemptsLeft() > 0) bosses[1].IncrementAttempts();
            Dialog<WorldBossMissionDialog>().Show(bosses[0]);
        });
    }
}

sealed class WorldBossMapObjectPreview : Preview
{
    /// <summary>
    /// The zoom is a factor on the camera's default, so 10 gives ten times that value.
    /// </summary>
    static void Show(int boss, float zoom)
    {
        // The spawn exists, because Boss took its id from this same storage.
        SpawnData place = SpawnsDataStorage.Instance.GetById(SampleBosses.Enter()[boss].SpawnId)!;
        MapCamera view = MapScene.Create().m_MapCamera;
        Later.Do(0.2f, () =>
        {
            view.SetZoom(view.DefaultZoom * zoom);
            view.SetPosition(new(place.PositionX, place.PositionY));
        });
    }

    protected override void Describe()
    {
        Add("near", static () => Show(0, 1), 2);
        Add("far", static () => Show(1, 10), 2);
    }
}

sealed class WorldBossRatingsDialogPreview : Preview
{
    static void Show(int stages, WorldBossLeaders list)
    {
        Dialog<WorldBossRatingsDialog>().Show(SampleBosses.Enter(stages: stages)[0]);
        // The enum value serves as the tab index, so the order of WorldBossLeaders must match the
        // tabs.
        Later.Do(0.1f, () => Dialog<WorldBossRatingsDialog>().SelectTab((int)list));
    }

    protected override void Describe()
    {
        Add("guilds", static () => Show(3, WorldBossLeaders.Global), 1);
        // Nine stages with five members each make a list of 45 entries.
        Add("members", static () => Show(9, WorldBossLeaders.Guild), 1);
        Add("nobody", static () => Show(0, WorldBossLeaders.Guild), 1);
    }
}

sealed class WorldBossOutcomePreview : ResultPreview
{
    /// <param name="blow">the server's account of the fight, for the case that other members have hit the boss meanwhile</param>
    static BossGain Gain(int falls, JsonObject? blow = null)
    {
        JsonObject told = SampleBosses.TellGain(falls);
        told["blow"] = blow;
        return BossGain.Read(told)!;
    }

    protected override void Describe()
    {
        Add("victory", static _ => Dialog<VictoryDialog>().Show(WorldBossOutcome.Victory(SampleBosses.Enter()[0], Gain(3))));
        Add("defeat", static _ => Dialog<DefeatDialog>().Show(WorldBossOutcome.Defeat(SampleBosses.Enter()[0], Gain(0), 9.1f)));
        // The blow has felled the boss, so the defeat dialog carries the word for victory and
        // shows no health left. Progress 0 is below 100, so the boss counts as risen again, not as
        // gone for good.
        Add("felled together", static _ => Dialog<DefeatDialog>().Show(WorldBossOutcome.Defeat(SampleBosses.Enter()[0],
            Gain(1, new() { ["stage"] = 3, ["felled"] = true, ["damage"] = 9.1, ["progress"] = 0 }), 9.1f)));
        // The blow landed at level 4 while the mission still stands at 3, which selects the text
        // that the boss fell before.
        Add("a friend was faster", static _ => Dialog<VictoryDialog>().Show(WorldBossOutcome.Victory(SampleBosses.Enter()[0],
            Gain(1, new() { ["stage"] = 4, ["felled"] = false, ["damage"] = 7.3, ["progress"] = 7.3 }))));
        Add("ultimates left unused", static contexts =>
        {
            LeaveUltimates(contexts);
            Dialog<DefeatDialog>().Show(WorldBossOutcome.Defeat(SampleBosses.Enter()[0], Gain(0), 9.1f));
        });
        // Damage of 0.5 lies between 0 and LooksSmall, so the text about small blows is added.
        Add("a small blow", static _ => Dialog<DefeatDialog>().Show(WorldBossOutcome.Defeat(SampleBosses.Enter(attempts: 3)[0], Gain(0), 0.5f)));
    }
}
