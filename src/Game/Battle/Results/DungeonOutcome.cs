using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The result of a dungeon. Won or lost, the player gets the rewards of the finished stages.</summary>
sealed class DungeonOutcome : BattleOutcome
{
    public override string PriceOfRetreat(Contexts contexts) => $"{Localization.Get("retreat_dungeon")}\n{Balance(contexts)}";

    /// <summary>What the player keeps from an unfinished try, and how many tries are left.</summary>
    internal static string Balance(Contexts contexts)
    {
        int stages = contexts.gameState.stage.Current - 1;
        string kept = stages > 0 ? Localization.Format("dungeon_kept", stages, contexts.gameState.stage.Max) : Localization.Get("dungeon_kept_nothing");
        return $"{kept}\n{Localization.Format("attempts_amount", DungeonsManager.Instance.GetAvailableAttempts())}";
    }

    protected override ResultScreen Victory(Contexts contexts)
    {
        (DungeonMissionData level, DungeonData? dungeon) = Level(contexts);
        return Result(dungeon, Localization.Format("dungeon_defeat_text", level.LevelNumber, Localization.Get(dungeon?.Name ?? "")), "dungeons_title");
    }

    /// <summary>After the last free try the button doesn't say "again", because that would lead to a price.</summary>
    protected override ResultScreen Defeat(Contexts contexts) => Result(Level(contexts).Dungeon, Balance(contexts),
        DungeonsManager.Instance.GetAvailableAttempts() > 0 ? "btn_retry" : "dungeons_title");

    /// <param name="further">the text of the button that leads to the dungeons</param>
    static ResultScreen Result(DungeonData? dungeon, string text, string further) => new()
    {
        Text = text,
        UpLeft = ResultButton.Statistics(),
        BottomLeft = ResultButton.ToBase(),
        BottomRight = new(further, ButtonStyle.Go, () => ResultButton.ToCastle(EndlessDungeonsListDialog.Screen, dungeon)),
        Reward = DungeonKind.LastReward,
        Source = RewardSource.Dungeon,
    };

    static (DungeonMissionData Level, DungeonData? Dungeon) Level(Contexts contexts)
    {
        DungeonMissionData level = ((DungeonMissionConfig)contexts.meta.missionConfig.value).Data;
        return (level, DungeonsDataStorage.Instance.GetById(level.DungeonId));
    }
}
