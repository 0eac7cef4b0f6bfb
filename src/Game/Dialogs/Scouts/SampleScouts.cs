using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The player's own finds, one of them half beaten, and two for which other members of the guild ask for help.</summary>
static class SampleScouts
{
    /// <summary>The find where another member of the guild is fighting.</summary>
    public const string Fought = "shared_0";

    static readonly string[] s_Owners = ["Tardolo", "Inkalu"], s_Avatars = ["avatar_teapot", "avatar_owl"];

    /// <summary>Scripted replies to the requests of the dialogs.</summary>
    public static (string Action, Func<JsonObject, JsonObject?> Reply)[] Answers =>
    [
        ("SCOUT.SHARED.LIST", static _ => Shared()), ("SCOUT.SHARE", static _ => []), ("SCOUT.MISSION.START.PRECHECK", static _ => []),
        ("SCOUT.MISSION.INFO", static asked =>
        {
            string id = (string)asked["mission_id"]!;
            JsonObject told = Hurt(id == "find_2" ? "stolen_beehive" : id == Fought ? "masked_picnic" : "wet_letters", 0.55f);
            if (id == Fought) told["fighter"] = "Linnet";
            return told;
        }),
    ];

    public static ScoutManager Enter()
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(Answers);
        return Fill();
    }

    public static ScoutManager Fill()
    {
        ScoutManager scouts = ScoutManager.Instance;
        scouts.Reset();
        scouts.Init(new JsonObject
        {
            ["missions"] = new JsonArray(Find("find_1", "wet_letters", "spawn_24", 20, 0),
                Find("find_2", "stolen_beehive", "spawn_10", 5, 0.55f), Find("find_3", "stray_woodpiles", "spawn_14", 13, 0))
        });
        scouts.ParseSharedScoutMissions(Shared());
        return scouts;
    }

    static JsonObject Shared()
    {
        JsonArray missions = [];
        for (int i = 0; i < s_Owners.Length; i++)
        {
            JsonObject find = Find($"shared_{i}", i == 0 ? "masked_picnic" : "wet_letters", "spawn_20", 3 + 8 * i, 0.25f + 0.4f * i);
            (find["owner_name"], find["owner_avatar"], find["owner_level"], find["rating"]) = (s_Owners[i], s_Avatars[i], 24 + 7 * i, 900 + 700 * i);
            missions.Add((JsonNode)find);
        }
        return new JsonObject { ["missions"] = missions };
    }

    static JsonObject Find(string id, string mission, string place, double hours, float beaten)
    {
        JsonObject find = Hurt(mission, beaten);
        (find["id"], find["reference_id"], find["spawn_id"]) = (id, mission, place);
        find["mission_timeout"] = ServerTime.UtcNow.AddHours(hours).ToString("O");
        return find;
    }

    static JsonObject Hurt(string mission, float share)
    {
        MissionHp enemies = new();
        enemies.Init(ScoutMissionsDataStorage.Instance.GetById(mission)!);
        enemies.Wound(enemies.CalculateTotalMaxHp() * share);
        JsonObject told = new() { ["damage"] = enemies.GetMissionCompletionPercent() };
        if (share > 0) told["squads"] = enemies.ToJson();
        return told;
    }
}
