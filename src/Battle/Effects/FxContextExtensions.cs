namespace Tyrmoria.Battle;

public static class FxContextExtensions
{
    public static FxEntity? CreateFxOnUnit(this FxContext context, string? dataId, UnitEntity unit, bool inheritFlip)
    {
        if (string.IsNullOrEmpty(dataId)) return null;
        FxEntity fx = context.CreateEntity();
        fx.AddFxDataId(dataId);
        fx.AddTargetUnit(unit.id.Value);
        if (inheritFlip) fx.isFlipped = unit.isFlipped;
        return fx;
    }

    /// <summary>A number or a word that rises over the unit.</summary>
    public static FxEntity CreateText(this FxContext context, TextType type, float value, int unitId)
    {
        FxEntity fx = context.CreateEntity();
        fx.AddText(type, value);
        fx.AddTargetUnit(unitId);
        return fx;
    }
}
