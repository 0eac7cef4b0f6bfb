namespace Tyrmoria.Battle;

/// <summary>Lets the player choose heroes for the army and move them from sector to sector.</summary>
public sealed class TacticsSystem(Contexts contexts) : ReactiveSystem<InputEntity>(contexts.input.CreateCollector(InputMatcher.InputType))
{
    const string ArmyIsFull = "army_is_full", LastSquad = "last_army_squad_warning";

    /// <summary>Heroes who were chosen but haven't appeared yet, because their assets are still being loaded.</summary>
    readonly Group<SpawnEntity> m_Arriving = contexts.spawn.GetGroup(SpawnMatcher.SidePlayer);

    /// <summary>The heroes who have left while the army is arranged, and their cells; the latest one is the last.</summary>
    readonly List<(string Id, UnitData? Hero, int Cell)> m_Left = [];

    IGameService Game => contexts.meta.services.value.Game;
    PlayerArmyType Army => contexts.meta.missionConfig.value.ArmyType();

    protected override bool Filter(InputEntity input) => input.hasInputType && input.inputType.Value switch
    {
        InputType.TacticsSelectUnit => input.hasTacticsSquad,
        InputType.TacticsEndDrag => input.hasTacticsDragResult,
        _ => false
    };

    protected override void Execute(List<InputEntity> inputs)
    {
        for (int i = 0; i < inputs.Count; i++)
        {
            InputEntity input = inputs[i];
            if (input.inputType.Value == InputType.TacticsSelectUnit)
                Select(input.tacticsSquad.Value, input.tacticsSquad.TargetCellIndex, isReplaced: i + 1 < inputs.Count && IsNewcomer(inputs[i + 1]));
            else if (input.tacticsDragResult.Unit is { hasFieldCell: true } unit) Drop(unit, input.tacticsDragResult.TargetSector);
        }
    }

    bool IsNewcomer(InputEntity input) =>
        input.inputType.Value == InputType.TacticsSelectUnit && input.tacticsSquad.Value.GetPlayerDataId() is { } id && !Game.HasUnitInArmy(id, Army);

    /// <summary>Removes a hero who is in the army, and adds one who isn't.</summary>
    void Select(ISquad squad, int cellIndex, bool isReplaced)
    {
        if (squad.GetPlayerDataId() is not { } id || TryRemove(id, isReplaced)) return;
        if (Game.CountUnitsInArmy(Army) >= SpawnSectorLogic.ArmySize)
        {
            Game.ShowLocalizedNotification(ArmyIsFull);
            return;
        }
        cellIndex = FindFreeCell(cellIndex, id, UnitsDataStorage.Instance.GetById(squad.GetUnitId()));
        squad.SetFieldIndex(cellIndex);
        SpawnLogic.CreateUnitSpawn(contexts, true, squad, true);
        Game.AddUnitToArmy(id, cellIndex, Army);
    }

    /// <param name="wish">the cell to use if it is free; -1 for the one that the hero has left, or one that suits him</param>
    int FindFreeCell(int wish, string id, UnitData? hero)
    {
        List<int> free = contexts.meta.listPool.value.Integers.Claim();
        for (int i = 0; i < contexts.meta.field.Cells.Length; i++) free.Add(i);
        foreach (UnitEntity unit in contexts.meta.groups.value.PlayerUnits)
            if (unit is { hasFieldCell: true, isDestroyed: false }) free.Remove(unit.fieldCell.Index);
        foreach (SpawnEntity spawn in m_Arriving)
            if (spawn is { hasFieldCell: true, isDestroyed: false }) free.Remove(spawn.fieldCell.Index);
        int cell = wish < 0 ? FindLeftCell(free, id, hero) : wish;
        if (!free.Contains(cell))
        {
            CellChoice.KeepBest(free, hero);
            cell = free.Count == 0 ? 0 : free[contexts.meta.services.value.Random.Range(0, free.Count)];
        }
        contexts.meta.listPool.value.Integers.Release(free);
        return cell;
    }

    /// <summary>
    /// A hero who comes back gets his old cell. One who replaces another hero gets the cell of the last one who fought in the same way: the player has chosen
    /// these cells, and others would change the squad's chances.
    /// </summary>
    int FindLeftCell(List<int> free, string id, UnitData? hero)
    {
        int found = -1;
        foreach ((string leftId, UnitData? left, int cell) in m_Left)
        {
            if (!free.Contains(cell)) continue;
            if (leftId == id) return cell;
            if (CellChoice.AreAlike(hero, left)) found = cell;
        }
        return found;
    }

    void RememberPlace(UnitEntity unit, string id)
    {
        m_Left.RemoveAll(left => left.Id == id);
        m_Left.Add((id, unit.unitInfo.Data, unit.fieldCell.Index));
    }

    /// <summary>False if the hero isn't in the army. The last hero can't leave, and the player is told so.</summary>
    /// <param name="isReplaced">whether another hero joins at the same moment, so that even the last one may leave</param>
    bool TryRemove(string id, bool isReplaced = false)
    {
        if (!Game.HasUnitInArmy(id, Army)) return false;
        if (Game.CountUnitsInArmy(Army) == 1 && !isReplaced)
        {
            Game.ShowLocalizedNotification(LastSquad);
            return true;
        }
        Game.RemoveUnitFromArmy(id, Army);
        foreach (SpawnEntity spawn in m_Arriving)
            if (spawn.hasPlayerDataId && spawn.playerDataId.Value == id) spawn.isDestroyed = true;
        if (FindUnit(id) is not { } unit) return true;
        RememberPlace(unit, id);
        unit.isDestroyed = true;
        LeaveSector(unit);
        if (contexts.meta.groups.value.PlayerLiveUnits.Count == SpawnSectorLogic.ArmySize - 1) SpawnSectorLogic.UpdateHighlight(contexts);
        return true;
    }

    UnitEntity? FindUnit(string id)
    {
        foreach (UnitEntity unit in contexts.meta.groups.value.PlayerLiveUnits)
            if (unit.hasPlayerDataId && unit.playerDataId.Value == id) return unit;
        return null;
    }

    void Drop(UnitEntity unit, SpawnSectorEntity? target)
    {
        int from = unit.fieldCell.Index;
        if (target is null)
        {
            if (unit.hasPlayerDataId) TryRemove(unit.playerDataId.Value);
            if (!unit.isDestroyed) unit.ReplaceFieldCell(from);
            return;
        }
        UnitEntity? other = target.hasTacticsUnit ? target.tacticsUnit.Value : null;
        if (other == unit)
        {
            unit.ReplaceFieldCell(from);
            return;
        }
        if (other is null) LeaveSector(unit);
        MoveTo(unit, target.sectorIndex.Value);
        if (other is not null) MoveTo(other, from);
    }

    void MoveTo(UnitEntity unit, int cell)
    {
        unit.ReplaceFieldCell(cell);
        if (unit.hasPlayerDataId) Game.ChangeUnitSquad(unit.playerDataId.Value, cell, Army);
    }

    void LeaveSector(UnitEntity unit)
    {
        if (contexts.spawnSector.GetEntityWithSectorIndex(unit.fieldCell.Index) is { hasTacticsUnit: true } sector) sector.RemoveTacticsUnit();
    }
}
