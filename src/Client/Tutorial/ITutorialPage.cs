using System.Numerics;

namespace Tyrmoria.Client;

/// <summary>What of a lesson can be seen. Places are asked for in each frame: windows change and lists move.</summary>
public interface ITutorialPage
{
    /// <param name="position">none while the thing can't be seen</param>
    void ShowHand(Func<Vector2?> position, bool flipX, bool sideAnimation);
    void DragHand(Func<Vector2?> from, Func<Vector2?> to, bool flipX);
    void HideHand();
    void HideStory();
}
