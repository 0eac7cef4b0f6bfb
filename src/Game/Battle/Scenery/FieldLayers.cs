namespace Tyrmoria.Game;

/// <summary>The world of a battle, from back to front.</summary>
sealed class FieldLayers(Node world)
{
    public Node Background { get; } = new("background", world) { SortingOrder = 0 };

    /// <summary>Marks on the ground, below everybody.</summary>
    public Node Ground { get; } = new("ground", world) { SortingOrder = 0 };

    /// <summary>Everything that stands, walks and flies, by its depth.</summary>
    public Node Field { get; } = new("field", world) { SortingOrder = 1 };

    /// <summary>Who hits whom, over the figures.</summary>
    public BlowTrails Blows { get; } = new(world) { SortingOrder = 2 };

    public Node Bars { get; } = new("bars", world) { SortingOrder = 3 };

    /// <summary>Over the bars: in a crowd there are few numbers, they are soon gone, and half of one says something wrong.</summary>
    public Node Texts { get; } = new("texts", world) { SortingOrder = 4 };
}
