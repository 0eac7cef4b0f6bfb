using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>
/// What lessons point at, by name. A widget has its name in its layout: <c>tutorial="castle.to_battle"</c>. Things of lists and of
/// the world are added here, and forgotten with their owner.
/// </summary>
static class TutorialTargets
{
    static readonly Dictionary<string, (SceneObject Owner, Func<string, SceneObject?> Find)> s_Added = [];

    /// <param name="find">
    /// Gets what stands behind the colon of a name like "heroes.hero:ID", brings that one into view and gives what can be
    /// pressed; none while it isn't there.
    /// </param>
    public static void Add(string name, Behaviour owner, Func<string, SceneObject?> find) => s_Added[name] = (owner.Object, find);

    /// <summary>What can be seen now under this name, or none.</summary>
    public static SceneObject? Find(string name)
    {
        string[] words = name.Split(':', 2);
        if (!s_Added.TryGetValue(words[0], out (SceneObject Owner, Func<string, SceneObject?> Find) added)) return Among(SceneObjects.Roots, name);
        if (added.Owner.IsDestroyed) s_Added.Remove(words[0]);
        return added.Owner.ActiveInTree && added.Find(words.ElementAtOrDefault(1) ?? "") is { ActiveInTree: true } found ? found : null;
    }

    static Widget? Among(IReadOnlyList<SceneObject> items, string name)
    {
        for (int i = 0; i < items.Count; i++)
        {
            if (!items[i].ActiveSelf) continue;
            if (items[i] is Widget widget && widget.Tutorial == name) return widget;
            if (Among(items[i].Children, name) is { } found) return found;
        }
        return null;
    }
}
