namespace Tyrmoria.Game;

/// <summary>The layers of a battle's scene, from back to front.</summary>
sealed class FieldLayers(Node world)
{
    public Node Background { get; } = new("background", world) { SortingOrder = 0 };

    /// <summary>Marks on the ground, below all units.</summary>
    public Node Ground { get; } = new("ground", world) { SortingOrder = 0 };

    /// <summary>Everything that stands, walks and flies, sorted by depth.</summary>
    public Node Field { get; } = new("field", world) { SortingOrder = 1 };

    /// <summary>Arrows that show who strikes whom, over the figures.</summary>
    public BlowTrails Blows { get; } = new(world) { SortingOrder = 2 };

    public Node Bars { get; } = new("bars", world) { SortingOrder = 3 };

    /// <summary>Numbers lie over the bars: in a crowd they are few and soon gone, and a number that is half covered would be misread.</summary>
    public Node Texts { get; } = new("texts", world) { SortingOrder = 4 };
}
