using System.Numerics;
using SkiaSharp;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>What a player finds on the screen now: things to press, and texts.</summary>
sealed class Reach
{
    /// <summary>From this row on, all rows of a list count as the same.</summary>
    const int MostAlike = 5;

    readonly List<SceneObject> m_Things = [];
    readonly List<Label> m_Words = [];

    public Reach()
    {
        foreach (SceneObject root in SceneObjects.Roots) Look(root);
    }

    /// <summary>Everything that takes presses, even if something lies above it.</summary>
    public IReadOnlyList<SceneObject> Things => m_Things;
    public IReadOnlyList<Label> Words => m_Words;

    void Look(SceneObject item)
    {
        if (!item.ActiveSelf || item is Node { Alpha: <= 0 }) return;
        if (Pointers.Takes(item)) m_Things.Add(item);
        if (item is Label label) m_Words.Add(label);
        for (int i = 0; i < item.Children.Count; i++) Look(item.Children[i]);
    }

    /// <summary>Where to press a thing; null if something lies above it, or a lesson forbids it.</summary>
    public static Vector2? PlaceOf(SceneObject thing)
    {
        if (!TutorialTargets.CanBePressed(thing) || TutorialTargets.AreaOf(thing) is not { } area) return null;
        Vector2 middle = Middle(area);
        return Pointers.At(middle) is { } hit && Pointers.Gate?.Invoke(new PointerEvent(InputState.Mouse), hit) != false ? middle : null;
    }

    public static Vector2 Middle(SKRect area) => new(area.MidX, area.MidY);

    /// <summary>The same name for the same button of the same screen, whatever text it has.</summary>
    public static string NameOf(SceneObject thing)
    {
        int place = thing.Parent?.Children.TakeWhile(other => other != thing).Count(other => other.Name == thing.Name) ?? 0;
        string name = $"{thing.Name}{(place > 0 ? Math.Min(place, MostAlike) : "")}";
        for (SceneObject? at = thing.Parent; at is not null; at = at.Parent)
        {
            if (at.Behaviours.FirstOrDefault(static part => part is BaseDialog) is { } screen) return $"{screen.GetType().Name}: {name}";
            if (at.Name.Length > 0 && at.Parent is not null) name = $"{at.Name}/{name}";
        }
        return $"{Scenes.ActiveName}: {name}";
    }
}
