namespace Tyrmoria.Battle;

public static partial class UnitResetLogic
{
    /// <summary>Marks all lasting impacts on the unit as destroyed. The destroy system removes each of them and undoes what it changed.</summary>
    static void MarkImpactsAsDestroyed(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasImpactsOverTime) return;
        foreach ((_, List<int> impacts) in unit.impactsOverTime.Collection) MarkAsDestroyed(contexts, impacts);
    }

    /// <summary>Removes all lasting impacts at once without undoing anything, because the unit is destroyed or begins anew.</summary>
    static void DestroyImpacts(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasImpactsOverTime) return;
        Dictionary<int, List<int>> collection = unit.impactsOverTime.Collection;
        foreach ((_, List<int> impacts) in collection)
        {
            MarkAsDestroyed(contexts, impacts);
            contexts.meta.listPool.value.Integers.Release(impacts);
        }
        contexts.meta.dictionaryPool.IntListInt.Release(collection);
        unit.RemoveImpactsOverTime();
    }

    static void MarkAsDestroyed(Contexts contexts, List<int> impacts)
    {
        foreach (int id in impacts)
            if (contexts.abilityImpact.GetEntityWithId(id) is { } impact) impact.isDestroyed = true;
    }

    public static void RemoveInvulnerability(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasInvulnerability) return;
        contexts.meta.pools.value.Invulnerability.Release(unit.invulnerability.value);
        unit.RemoveInvulnerability();
    }

    /// <summary>Releases only the list: the effects themselves play on.</summary>
    static void RemoveFxList(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasFxList) return;
        contexts.meta.listPool.value.Integers.Release(unit.fxList.Value);
        unit.RemoveFxList();
    }

    static void DestroyTexts(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasTextList) return;
        foreach (int id in unit.textList.Value)
            if (contexts.fx.GetEntityWithId(id) is { } text) text.isDestroyed = true;
        contexts.meta.listPool.value.Integers.Release(unit.textList.Value);
        unit.RemoveTextList();
    }
}
