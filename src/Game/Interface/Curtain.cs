using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Lets the sheet that it lives on go as soon as the scene behind it can be seen whole, and in any case soon.</summary>
sealed class Curtain(Func<bool> sceneIsWhole) : BehaviourOn<Canvas>
{
    /// <summary>Above all that a scene shows, and below the panel of an error: that is the only way on from a call that has failed behind it.</summary>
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
