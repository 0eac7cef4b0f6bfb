using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Which view shows an effect.</summary>
static class FxViews
{
    public static EntityView Create(string effect, FieldLayers layers)
    {
        EffectNode node = new(effect, layers.Field);
        return node.Add(new FxController(node));
    }
}
