namespace Tyrmoria.Core;

/// <summary>A place of the game, such as the castle: what it needs before it can open, and the objects that it consists of.</summary>
public abstract class Scene
{
    /// <summary>The slow part of loading. Runs on another thread while the previous scene still plays, so it must not use any object of the game.</summary>
    /// <param name="progress">Gets the share that is done, from 0 to 1.</param>
    protected internal virtual void Prepare(Action<float> progress) { }

    /// <summary>Creates the objects. Those of the previous scene are gone by now.</summary>
    protected internal abstract void Open();
}

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoading(string name)
{
    /// <summary>The progress when everything is prepared and only the change itself is left.</summary>
    public const float Ready = 0.9f;

    volatile float m_Prepared;

    public string Name => name;

    /// <summary>Reaches <see cref="Ready"/> and waits there until the change is allowed.</summary>
    public float Progress => IsDone ? 1 : m_Prepared * Ready;

    public bool AllowsChange { get; set; } = true;

    /// <summary>The scene is open, or another one was asked for since.</summary>
    public bool IsDone { get; internal set; }

    internal bool IsPrepared { get; set; }

    internal void Report(float share) => m_Prepared = Math.Clamp(share, 0, 1);
}

/// <summary>One scene is open at a time. It changes between two frames, never in the middle of one.</summary>
public static class Scenes
{
    static readonly Dictionary<string, Func<Scene>> s_Known = [];
    static SceneLoading? s_Next;
    static Scene? s_NextScene;

    /// <summary>Empty before the first scene.</summary>
    public static string ActiveName { get; private set; } = "";

    /// <summary>The name has changed; the new scene's objects do not exist yet.</summary>
    public static event Action<string>? ActiveChanged;

    /// <summary>The scene of this name is open, its objects are created.</summary>
    public static event Action<string>? Loaded;

    public static void Register(string name, Func<Scene> make) => s_Known[name] = make;

    public static bool IsKnown(string name) => s_Known.ContainsKey(name);

    /// <summary>Opens the scene before the next frame, however long that takes.</summary>
    public static void Load(string name)
    {
        SceneLoading loading = Begin(name);
        FrameLoop.Post(() =>
        {
            if (s_Next != loading) return;
            FrameLoop.Guard(() => s_NextScene!.Prepare(loading.Report), $"Preparing the scene '{name}'");
            Change();
        });
    }

    /// <summary>Prepares the scene while the present one goes on, and opens it as soon as that is allowed.</summary>
    public static SceneLoading LoadAsync(string name)
    {
        SceneLoading loading = Begin(name);
        Scene scene = s_NextScene!;
        BackgroundWork.Start(() => { scene.Prepare(loading.Report); return true; }, (_, failure) =>
        {
            // The scene opens even if something is missing: the player can leave an incomplete scene, but not a loading screen.
            if (failure is not null) Log.Error($"Preparing the scene '{name}'", failure);
            loading.Report(1);
            loading.IsPrepared = true;
        });
        return loading;
    }

    static SceneLoading Begin(string name)
    {
        if (!s_Known.TryGetValue(name, out Func<Scene>? make)) throw new ArgumentException($"There is no scene '{name}'", nameof(name));
        s_Next?.IsDone = true;
        s_NextScene = make();
        return s_Next = new(name);
    }

    /// <summary>Called at the start of each frame.</summary>
    internal static void Advance()
    {
        if (s_Next is { IsPrepared: true, AllowsChange: true }) Change();
    }

    static void Change()
    {
        (SceneLoading loading, Scene scene) = (s_Next!, s_NextScene!);
        s_Next = null;
        s_NextScene = null;
        SceneObjects.DestroyScene();
        ActiveName = loading.Name;
        ActiveChanged.RaiseSafely(loading.Name);
        FrameLoop.Guard(scene.Open, $"Opening the scene '{loading.Name}'");
        loading.IsDone = true;
        Loaded.RaiseSafely(loading.Name);
    }

    internal static void Reset()
    {
        s_Next?.IsDone = true;
        s_Next = null;
        s_NextScene = null;
        ActiveName = "";
    }
}
