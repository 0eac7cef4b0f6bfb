using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Campaign battles: fought by the client, rewarded here.</summary>
static class MissionActions
{
    [Answers("MAP.MISSION.START")]
    public static JsonObject Start(ActionContext context)
    {
        (MissionData mission, MissionDifficulty difficulty) = Mission(context);
        if (!context.Player.Campaign.IsOpen(mission, difficulty)) throw RefusedException.OutOfStep($"mission '{mission.Id}' is not open");
        if (context.Payload.Has("units_check")) CheckUnits(context, context.Payload.Object("units_check"));
        context.Player.Campaign.Battle = new BattleState(mission.Id, (int)difficulty, context.Now);
        return [];
    }

    [Answers("MAP.MISSION.END")]
    public static JsonObject End(ActionContext context)
    {
        (MissionData mission, MissionDifficulty difficulty) = Mission(context);
        string result = context.Payload.Text("result");
        if (result is not ("victory" or "defeat")) throw RefusedException.NotUnderstood("a battle ends in victory or defeat");
        BattleState? battle = context.Player.Campaign.Battle;
        bool wasStarted = battle is not null && battle.MissionId == mission.Id && battle.Difficulty == (int)difficulty;
        context.Player.Campaign.Battle = null;
        if (result == "defeat")
        {
            context.Player.CountDefeat();
            return [];
        }

        // The game begins in the middle of the first battle, so the client doesn't send its start.
        if (!wasStarted && (mission.GetMissionNumber() != 1 || difficulty != MissionDifficulty.Normal))
            throw RefusedException.OutOfStep("this battle was never started");
        if (!context.Player.Campaign.IsOpen(mission, difficulty)) throw RefusedException.OutOfStep($"mission '{mission.Id}' is not open");

        JsonObject reply = new() { ["reward"] = Win(context, mission, difficulty) };
        VictoryExtras.Add(reply, mission, difficulty, context);
        return reply;
    }

    /// <summary>Books a victory in the same order as the client does, because quests may open with the mission.</summary>
    /// <returns>what was in the mission's chest</returns>
    public static JsonObject Win(ActionContext context, MissionData mission, MissionDifficulty difficulty)
    {
        JsonObject reward = MissionReward.Give(mission, difficulty, context);
        context.Player.Campaign.Complete(mission, difficulty);
        context.Player.Campaign.Wake((int)difficulty, context.Now);
        context.Player.AddExperience(mission.AccountXp);
        context.Player.Count(Deed.MissionWon(mission, difficulty));
        return reward;
    }

    static (MissionData, MissionDifficulty) Mission(ActionContext context)
    {
        string id = context.Payload.Text("mission_id");
        MissionDifficulty difficulty = (MissionDifficulty)context.Payload.Int("difficulty", 0, (int)MissionDifficulty.Count - 1);
        return (MissionsDataStorage.Instance.GetById(id) ?? throw RefusedException.NotUnderstood("there is no such mission"), difficulty);
    }

    /// <summary>Checks that the heroes in the fight have the levels and ranks that the server has stored.</summary>
    public static void CheckUnits(ActionContext context, Payload units)
    {
        foreach (JsonProperty unit in units.Json.EnumerateObject())
        {
            HeroState hero = context.Hero(unit.Name);
            if (units.Text(unit.Name) != string.Create(CultureInfo.InvariantCulture, $"{hero.Level}.{hero.Rank}"))
                throw RefusedException.OutOfStep("a hero on the field differs from the books");
        }
    }
}
