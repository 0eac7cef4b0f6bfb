using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Something that a press would reach now, and where it is seen.</summary>
readonly record struct Pressable(SceneObject Thing, SKRect Place);

/// <summary>Finds what can be pressed on the screen now, and what lies beside it.</summary>
static class Pressables
{
    /// <summary>
    /// Objects that take a larger share of the window get no focus: a press on them closes the screen or goes on, and there are other keys for that.
    /// </summary>
    const float LargestShare = 0.5f;

    /// <summary>An object counts as hidden if less of it can be seen, in units of the interface.</summary>
    const float LeastSeen = 12;

    const float RowHeight = 40;

    /// <summary>
    /// Added to the distance of objects that don't lie straight ahead. So only the arrow to the side leaves a column, however near the next one is.
    /// </summary>
    const float NotInFront = 2000;

    static readonly float[] s_Shares = [0.5f, 0.15f, 0.85f];

    public static List<Pressable> Find()
    {
        List<Pressable> found = [];
        // No foreach: objects that are asked for their place may create new ones.
        for (int i = 0; i < SceneObjects.Roots.Count; i++) Look(SceneObjects.Roots[i], found);
        return found;
    }

    static void Look(SceneObject item, List<Pressable> found)
    {
        if (!item.ActiveSelf || item is Node { Alpha: <= 0 }) return;
        item.Get<BaseBuilding>()?.Measure();
        if (DoesSomething(item) && PlaceOf(item) is { } place) found.Add(new(item, place));
        for (int i = 0; i < item.Children.Count; i++) Look(item.Children[i], found);
    }

    static bool DoesSomething(SceneObject item) => item switch
    {
        Button button => button.Interactable,
        Slider slider => slider.Interactable,
        Counter { Plus: false } => false,
        Widget widget => widget is TextField || Pointers.IsClicked(widget) || widget.Get<Repeater>() is not null,
        _ => item.Get<BoxCollider>() is not null && Pointers.Takes(item),
    };

    /// <summary>Where the object can be pressed. Null if it is covered, or if a lesson wants something else.</summary>
    public static SKRect? PlaceOf(SceneObject thing)
    {
        if (IsFreeBuilding(thing)) return TutorialTargets.AreaOf(thing);
        if (SeenPartOf(thing) is not { } seen) return null;
        if (seen.Width * seen.Height > Interface.Size.X * Interface.Size.Y * LargestShare) return null;
        // Several points are tried, because a card may have a button in its middle, and a building may stand behind another one.
        foreach (float across in s_Shares)
            foreach (float down in s_Shares)
                if (Pointers.At(new(float.Lerp(seen.Left, seen.Right, across), float.Lerp(seen.Top, seen.Bottom, down))) is { } hit
                    && TutorialTargets.Reaches(hit, thing) && Pointers.Gate?.Invoke(new PointerEvent(InputState.Keys), hit) != false) return seen;
        return null;
    }

    /// <summary>Whether this is a building that can be pressed now. It may be outside the window, because the view moves to the focus.</summary>
    static bool IsFreeBuilding(SceneObject thing) => thing.ActiveInTree && thing.Get<BaseBuilding>() is not null
        && UIManager.Instance is { IsGlobalLockActive: false, IsErrorPanelShown: false, IsUpdatePanelShown: false } game && !game.IsAnyDialogShown()
        && !TutorialPage.Instance.IsActive() && !TutorialManager.Instance.NeedLockAllInput();

    /// <summary>The part that lies in the window and in all lists around it.</summary>
    public static SKRect? SeenPartOf(SceneObject thing)
    {
        if (TutorialTargets.AreaOf(thing) is not { } seen) return null;
        seen = Common(seen, SKRect.Create(Interface.Size.X, Interface.Size.Y));
        for (SceneObject? at = thing.Parent; at is not null; at = at.Parent)
            if (at is ScrollView view) seen = Common(seen, view.WorldBox);
        return seen.Width < LeastSeen || seen.Height < LeastSeen ? null : seen;
    }

    static SKRect Common(SKRect one, SKRect other) =>
        new(MathF.Max(one.Left, other.Left), MathF.Max(one.Top, other.Top), MathF.Min(one.Right, other.Right), MathF.Min(one.Bottom, other.Bottom));

    /// <summary>The next object in reading order, row by row. Buttons come before the buildings behind them, which move with the view.</summary>
    public static SceneObject? Next(List<Pressable> things, SceneObject? from, int step)
    {
        // If the focused object has just been covered, the search begins at its place.
        if (from is not null && !things.Exists(thing => thing.Thing == from) && TutorialTargets.AreaOf(from) is { } place) things.Add(new(from, place));
        List<SceneObject> read = [.. things.OrderBy(static thing => thing.Thing is not Widget).ThenBy(static thing => MathF.Round(thing.Place.MidY / RowHeight))
            .ThenBy(static thing => thing.Place.MidX).Select(static thing => thing.Thing)];
        if (read.Count == 0) return null;
        int at = from is null ? -1 : read.IndexOf(from);
        return read[at < 0 ? 0 : (at + step + read.Count) % read.Count];
    }

    /// <summary>The nearest object in that direction. A list scrolls on before the focus leaves it.</summary>
    public static SceneObject? Beside(List<Pressable> things, SceneObject from, Vector2 way)
    {
        SceneObject? next = Nearest(things, from, way);
        if (ListAround(from, way) is not { } list || next is not null && IsIn(next, list)) return next;
        SKRect box = TutorialTargets.AreaOf(from) ?? default;
        list.ScrollPosition += way.X * box.Width + way.Y * box.Height;
        list.LayoutNow();
        return Nearest(Find(), from, way) ?? next;
    }

    static SceneObject? Nearest(List<Pressable> things, SceneObject from, Vector2 way)
    {
        if (TutorialTargets.AreaOf(from) is not { } start) return null;
        (SceneObject? nearest, float least) = (null, float.PositiveInfinity);
        foreach ((SceneObject thing, SKRect place) in things)
        {
            float along = way.X * (place.MidX - start.MidX) + way.Y * (place.MidY - start.MidY);
            float aside = way.X == 0 ? MathF.Abs(place.MidX - start.MidX) : MathF.Abs(place.MidY - start.MidY);
            float gap = way.X == 0 ? Gap(start.Left, start.Right, place.Left, place.Right) : Gap(start.Top, start.Bottom, place.Top, place.Bottom);
            // An object that lies more to the side than ahead is reached with another arrow.
            if (thing == from || along < 4 || gap > along * 2) continue;
            float distance = along + 2 * gap + 0.3f * aside + (gap > 0 ? NotInFront : 0);
            if (distance < least) (nearest, least) = (thing, distance);
        }
        return nearest;
    }

    /// <summary>The gap between two intervals; 0 if they overlap.</summary>
    static float Gap(float from, float to, float otherFrom, float otherTo) => MathF.Max(0, MathF.Max(otherFrom - to, from - otherTo));

    /// <summary>The innermost list that has more in that direction.</summary>
    static ScrollView? ListAround(SceneObject thing, Vector2 way)
    {
        for (SceneObject? at = thing.Parent; at is not null; at = at.Parent)
            if (at is ScrollView { Scrollable: true } view && view.Horizontal == (way.X != 0)
                && (way.X + way.Y > 0 ? view.ScrollPosition < view.Farthest - 1 : view.ScrollPosition > 1)) return view;
        return null;
    }

    static bool IsIn(SceneObject thing, SceneObject around)
    {
        for (SceneObject? at = thing; at is not null; at = at.Parent)
            if (at == around) return true;
        return false;
    }

    public static void BringIntoView(SceneObject thing)
    {
        thing.Get<BaseBuilding>()?.BringIntoView();
        for (SceneObject? at = thing.Parent; at is not null; at = at.Parent)
        {
            if (at is not ScrollView { Farthest: > 1 } view || TutorialTargets.AreaOf(thing) is not { } box) continue;
            SKRect window = view.WorldBox;
            float before = view.Horizontal ? box.Left - window.Left : box.Top - window.Top,
                after = view.Horizontal ? box.Right - window.Right : box.Bottom - window.Bottom;
            if (before < 0 || after > 0) view.ScrollPosition += before < 0 ? before : MathF.Min(before, after);
        }
    }
}
