namespace Tyrmoria.Game;

/// <summary>One loaded unit template of a battle.</summary>
sealed class AssetRef
{
    public required AssetHandle<FigureTemplate> Handle { get; init; }

    /// <summary>Whether the template is released as soon as no view uses it.</summary>
    public required bool AutoRelease { get; set; }

    /// <summary>Number of views that use it.</summary>
    public int Counter { get; set; }
}
