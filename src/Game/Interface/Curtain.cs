using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Fades out the sheet that it is attached to as soon as the scene behind it is completely painted, or after some seconds at the latest.</summary>
sealed class Curtain(Func<bool> sceneIsWhole) : BehaviourOn<Canvas>
{
    /// <summary>
    /// The sorting order above everything that a scene shows, but below the error panel: if a request behind the sheet has failed, that panel is the only way
    /// to go on.
    /// </summary>
    public const int OverScreens = 31100;

    const float LongestSeconds = 3;

    public static bool IsScenePainted() => SceneObjects.Roots.All(IsPainted);

    static bool IsPainted(SceneObject item) => item is not BackdropNode { IsReady: false } && item.Children.All(IsPainted);

    protected override void Start() => StartRoutine(Open());

    IEnumerator Open()
    {
        double latest = GameTime.RealtimeSinceStartup + LongestSeconds;
        yield return Wait.Until(() => sceneIsWhole() || GameTime.RealtimeSinceStartup > latest);
        Home.FadeOut();
        foreach (Canvas above in Home.Children.OfType<Canvas>()) above.FadeOut();
        Home.Destroy();
        Log.Info("The scene is on the screen");
    }
}
