namespace Tyrmoria.Battle;

// What the player asks for. An input lives for one frame in which the battle runs.

public enum InputType { SwitchAutoBattle, CastAbility, TacticsSelectUnit, TacticsEndDrag }

[Input]
public sealed class InputTypeComponent : IComponent { public InputType Value; }

/// <summary>The unit that was dragged, and the sector that it was dropped on; null outside of all sectors.</summary>
[Input]
public sealed class TacticsDragResultComponent : IComponent
{
    public UnitEntity Unit = null!;
    public SpawnSectorEntity? TargetSector;
}

/// <summary>The squad that was chosen, and the cell for it; -1 for any free one.</summary>
[Input]
public sealed class TacticsSquadComponent : IComponent
{
    public ISquad Value = null!;
    public int TargetCellIndex;
}
