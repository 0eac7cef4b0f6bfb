namespace Tyrmoria.Battle;

public static partial class UnitLogic
{
    public static bool AreAlly(UnitEntity a, UnitEntity b) => a.isSidePlayer == b.isSidePlayer;

    /// <summary>Whether the unit can choose its own target: it is neither stunned nor afraid, provoked or asleep.</summary>
    public static bool CanChooseTarget(UnitEntity unit) =>
        !unit.hasImpactsOverTime || !(unit.HasStun() || unit.HasFear() || unit.HasTaunt() || unit.HasSleep());
}
