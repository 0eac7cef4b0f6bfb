namespace Tyrmoria.Battle;

/// <summary>What the modes of a battle allow.</summary>
public static class BattleLogic
{
    public static bool IsPauseAvailable(Contexts contexts) => HasPause(Mode(contexts));

    public static bool HasPause(BattleMode mode) => mode is not
        (BattleMode.Scout or BattleMode.Pvp or BattleMode.Dungeon or BattleMode.WorldBoss or BattleMode.Siege or BattleMode.Tower);

    public static bool IsAutoBattleChangeAllowed(Contexts contexts) => !ForceAutoBattle(contexts);

    /// <summary>Against another player both armies fight by themselves.</summary>
    public static bool ForceAutoBattle(Contexts contexts) => Mode(contexts) is BattleMode.Pvp or BattleMode.FriendPvP;

    static BattleMode Mode(Contexts contexts) => contexts.meta.missionConfig.value.Mode();
}
