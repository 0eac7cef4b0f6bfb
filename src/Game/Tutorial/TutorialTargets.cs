using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// What lessons point at, by name. A widget has its name in its layout: <c>tutorial="castle.to_battle"</c>. Things of lists and of
/// the world are added here, and forgotten with their owner.
/// </summary>
static class TutorialTargets
{
    /// <summary>"close:QuestsDialog" is the cross of that dialog; nobody has to name it.</summary>
    const string Close = "close";

    static readonly Dictionary<string, (SceneObject Owner, Func<string, SceneObject?> Find)> s_Added = [];

    /// <param name="find">
    /// Gets what stands behind the colon of a name like "heroes.hero:ID", brings that one into view and gives it; none while it
    /// isn't there. Asked in each frame until it gives something, and now and then afterwards.
    /// </param>
    public static void Add(string name, Behaviour owner, Func<string, SceneObject?> find) => s_Added[name] = (owner.Object, find);

    /// <summary>What takes the press on the thing of this name; none while it can't be seen.</summary>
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

    /// <summary>A part of a screen, whether it takes presses or not.</summary>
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

    /// <summary>Places of the field take no clicks: heroes are dragged over them.</summary>
    static SceneObject? TakerIn(SceneObject item) =>
        !item.ActiveSelf ? null : Pointers.Takes(item) || item.Get<SpawnSectorViewController>() is not null ? item
            : item.Children.Select(TakerIn).FirstOrDefault(static found => found is not null);

    /// <summary>Whether a press in the middle of it arrives there, and nothing lies above it.</summary>
    public static bool CanBePressed(SceneObject target) =>
        AreaOf(target) is { } area && area.MidX >= 0 && area.MidY >= 0 && area.MidX <= Interface.Size.X && area.MidY <= Interface.Size.Y &&
        Reaches(Pointers.At(new Vector2(area.MidX, area.MidY)), target);

    /// <summary>
    /// Whether a press on what was hit is one on the target: a picture on a button belongs to it, a button on a card doesn't, unless
    /// both bear the same name. Then they do the same, and so do neighbours of one name.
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
