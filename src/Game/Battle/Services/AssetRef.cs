namespace Tyrmoria.Game;

/// <summary>One unit template in the battle's store.</summary>
sealed class AssetRef
{
    public required AssetHandle<FigureTemplate> Handle { get; init; }

    /// <summary>Goes as soon as no view uses it.</summary>
    public required bool AutoRelease { get; set; }

    /// <summary>Views that were made from it.</summary>
    public int Counter { get; set; }
}
