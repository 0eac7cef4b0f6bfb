namespace Tyrmoria.Game;

/// <summary>Something that a scene needs of the server before it opens.</summary>
/// <param name="Begin">asks for it, and says in the result when it is there</param>
sealed record SceneWait(string Name, string[] Scenes, Action<SceneWait.Result> Begin)
{
    public sealed class Result
    {
        public bool IsOver { get; private set; }
        public bool HasFailed { get; private set; }

        public void Succeed() => IsOver = true;

        /// <summary>The player has been told, and the next scene stays closed.</summary>
        public void Fail() => IsOver = HasFailed = true;
    }
}

/// <summary>What scenes wait for, in this order. A feature that shows something on the map or in the castle adds its own.</summary>
static class SceneWaits
{
    static readonly List<SceneWait> s_All = [];

    public static void Add(SceneWait wait) => s_All.Add(wait);

    public static IEnumerable<SceneWait> For(string scene) => s_All.Where(wait => wait.Scenes.Contains(scene));
}
