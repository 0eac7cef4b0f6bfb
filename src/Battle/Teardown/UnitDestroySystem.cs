namespace Tyrmoria.Battle;

public sealed class UnitDestroySystem(Contexts contexts) : DestroyedSystem<UnitEntity>(contexts, contexts.unit, UnitMatcher.Destroyed)
{
    protected override void Release(UnitEntity unit)
    {
        if (unit.hasView)
        {
            unit.view.Value.OnEntityDestroy();
            unit.RemoveView();
            Contexts.meta.services.value.View.UnloadUnit(unit);
        }
        UnitResetLogic.ResetForDestroy(Contexts, unit);
    }
}
