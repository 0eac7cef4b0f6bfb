using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>After a dungeon, won or lost, the player gets what the finished stages held.</summary>
sealed class DungeonOutcome : BattleOutcome
{
    protected override ResultScreen Victory(Contexts contexts)
    {
        (DungeonMissionData level, DungeonData? dungeon) = Level(contexts);
        return Result(dungeon, Localization.Format("dungeon_defeat_text", level.LevelNumber, Localization.Get(dungeon?.Name ?? "")));
    }

    protected override ResultScreen Defeat(Contexts contexts) => Result(Level(contexts).Dungeon, Localization.Get("defeat_hint"));

    static ResultScreen Result(DungeonData? dungeon, string text) => new()
    {
        Text = text,
        UpLeft = ResultButton.Statistics(),
        BottomLeft = ResultButton.ToBase(),
        BottomRight = new("btn_retry", ButtonStyle.Go, () => ResultButton.ToCastle(EndlessDungeonsListDialog.Screen, dungeon)),
        Reward = DungeonKind.LastReward,
        Source = RewardSource.Dungeon,
    };

    static (DungeonMissionData Level, DungeonData? Dungeon) Level(Contexts contexts)
    {
        DungeonMissionData level = ((DungeonMissionConfig)contexts.meta.missionConfig.value).Data;
        return (level, DungeonsDataStorage.Instance.GetById(level.DungeonId));
    }
}
