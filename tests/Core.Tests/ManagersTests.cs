/*
 * Checks that resetting all managers gets past one that throws, and how long a scene singleton
 * lives.
 */
namespace Tyrmoria.Core.Tests;

public class ManagersTests : TestGame
{
    static readonly List<string> s_Resets = [];

    public sealed class First : GameManagerSingleton<First>, IGameManager
    {
        public void Reset() => throw new InvalidOperationException("on purpose");
    }

    public sealed class Second : GameManagerSingleton<Second>, IGameManager
    {
        public void Reset() => s_Resets.Add("second");
    }

    public sealed class OnScene : Singleton<OnScene>;

    [Fact]
    public void A_failing_manager_does_not_keep_the_others_from_forgetting_the_account()
    {
        Assert.Same(First.Instance, First.Instance);
        Assert.NotNull(Second.Instance);
        // First throws from its Reset, yet Second must have its turn and ResetAll must return
        // normally.
        GenericGameManager.Instance.ResetAll();
        Assert.Equal(["second"], s_Resets);
    }

    [Fact]
    public void A_scene_singleton_outlives_a_second_copy_and_its_scene()
    {
        OnScene only = OnScene.Instance;
        new SceneObject().Add<OnScene>().Object.DestroyNow();
        SceneObjects.DestroyScene();
        Assert.Same(only, OnScene.Instance);

        only.Object.DestroyNow();
        // Destroying the one that counts makes way for a new one at the next access; after Quit
        // nothing is made any more and Instance is null.
        Assert.NotSame(only, OnScene.Instance);

        FrameLoop.Quit();
        OnScene.Instance.Object.DestroyNow();
        Assert.Null(OnScene.Instance);
    }
}
