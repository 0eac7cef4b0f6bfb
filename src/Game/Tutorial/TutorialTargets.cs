using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// Finds the objects that lessons point at, by name. A widget has its name in its layout: <c>tutorial="castle.to_battle"</c>. Entries of lists and objects of
/// the worlds are added here, and removed when their owner is destroyed.
/// </summary>
static class TutorialTargets
{
    /// <summary>"close:QuestsDialog" is the close button of that dialog, which needs no name in the layout.</summary>
    const string Close = "close";

    static readonly Dictionary<string, (SceneObject Owner, Func<string, SceneObject?> Find)> s_Added = [];

    /// <param name="find">
    /// Gets the part after the colon of a name like "heroes.hero:ID", brings that object into view and returns it, or null while it isn't there. Called in each
    /// frame until it returns an object, and from time to time afterwards.
    /// </param>
    public static void Add(string name, Behaviour owner, Func<string, SceneObject?> find) => s_Added[name] = (owner.Object, find);

    /// <summary>The object that takes a press on the target of this name, or null while it can't be seen.</summary>
    public static SceneObject? Find(string name)
    {
        string[] words = name.Split(':', 2);
        SceneObject? found = null;
        if (words[0] == Close) found = UIManager.Instance?.FindShown(words[1])?.m_CloseButton;
        else if (!s_Added.TryGetValue(words[0], out (SceneObject Owner, Func<string, SceneObject?> Find) added)) found = Named(SceneObjects.Roots, name);
        else if (added.Owner.IsDestroyed) s_Added.Remove(words[0]);
        else if (added.Owner.ActiveInTree) found = added.Find(words.ElementAtOrDefault(1) ?? "");
        return found is { ActiveInTree: true } ? TakerIn(found) : null;
    }

    /// <summary>The widget with this name, whether it takes presses or not, or null.</summary>
    public static Widget? Named(string name) => Named(SceneObjects.Roots, name);

    static Widget? Named(IReadOnlyList<SceneObject> items, string name)
    {
        for (int i = 0; i < items.Count; i++)
        {
            if (!items[i].ActiveSelf) continue;
            if (items[i] is Widget widget && widget.Tutorial == name) return widget;
            if (Named(items[i].Children, name) is { } found) return found;
        }
        return null;
    }

    /// <summary>The first object here that takes presses. Sectors of the field count as well: they take no clicks, but heroes are dragged over them.</summary>
    static SceneObject? TakerIn(SceneObject item) =>
        !item.ActiveSelf ? null : Pointers.Takes(item) || item.Get<SpawnSectorViewController>() is not null ? item
            : item.Children.Select(TakerIn).FirstOrDefault(static found => found is not null);

    /// <summary>Whether a press on the middle of the target reaches it, because nothing lies above it.</summary>
    public static bool CanBePressed(SceneObject target) =>
        AreaOf(target) is { } area && area.MidX >= 0 && area.MidY >= 0 && area.MidX <= Interface.Size.X && area.MidY <= Interface.Size.Y &&
        Reaches(Pointers.At(new Vector2(area.MidX, area.MidY)), target);

    /// <summary>
    /// Whether a press on the hit object counts as a press on the target. A picture on a button belongs to the button, but a button on a card doesn't belong to
    /// the card, unless both have the same name. Objects with the same name do the same, also if they lie side by side.
    /// </summary>
    public static bool Reaches(SceneObject? hit, SceneObject target)
    {
        for (SceneObject? at = hit; at is not null; at = at.Parent)
        {
            if (at == target || IsTwin(at, target)) return true;
            if (Pointers.Takes(at)) return false;
        }
        return false;
    }

    static bool IsTwin(SceneObject item, SceneObject target) =>
        (item == target.Parent || item.Parent == target || item.Parent == target.Parent)
            && item is Widget { Tutorial: { } name } && target is Widget widget && widget.Tutorial == name;

    /// <summary>In units of the interface.</summary>
    public static SKRect? AreaOf(SceneObject target)
    {
        if (!target.ActiveInTree) return null;
        if (target is Widget widget) return widget.WorldBox;
        if (target is not Node node || node.Get<BoxCollider>() is not { } collider || node.GetInParents<Camera>() is not { } camera) return null;
        Vector2 OnScreen(float x, float y) => Interface.ToUnits(camera.NodesToScreen(Vector2.Transform(new Vector2(x, y), node.WorldMatrix)));
        SKRect seen = collider.Seen ?? collider.Area;
        Vector2 a = OnScreen(seen.Left, seen.Top), b = OnScreen(seen.Right, seen.Bottom);
        return new SKRect(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }
}
