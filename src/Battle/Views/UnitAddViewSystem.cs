/*
 * Loads a view for each unit that got an asset, then activates the unit or hands a summoned one to
 * OnSummon.
 */
namespace Tyrmoria.Battle;

/// <summary>Gives units their view. A unit without a view doesn't take part in the battle.</summary>
public sealed class UnitAddViewSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.Asset))
{
    protected override bool Filter(UnitEntity unit) => unit is { hasAsset: true, hasView: false, isDestroyed: false };

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            if (contexts.meta.services.value.View.LoadUnit(unit) is not { } view)
            {
                unit.isDestroyed = true;
                continue;
            }
            unit.AddView(view);
            // IsAlive requires isActive, so a unit is out of the fight until then. A summoned unit
            // isn't activated here.
            if (!unit.hasSummon) unit.isActive = true;
            else if (!unit.isSummoning) UnitLogic.OnSummon(contexts, unit);
        }
    }
}
