using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>What an item cell shows. Whoever knows the item fills it.</summary>
/// <param name="Icon">its drawing; none shows the empty place</param>
public sealed record ItemLook(string? Icon, ItemQuality Quality = ItemQuality.Common, string Amount = "")
{
    public static readonly ItemLook Empty = new((string?)null);

    /// <summary>What a pop-up beside the cell says of it.</summary>
    public string Name { get; init; } = "";
    public string Kind { get; init; } = "";
    public string Description { get; init; } = "";

    /// <summary>A hero's soul shows the hero, with a mark.</summary>
    public bool IsSoul { get; init; }
}
