namespace Tyrmoria.Core;

/// <summary>A manager that lives on a scene object of its own and outlives the scenes.</summary>
public abstract class Singleton<T> : Behaviour where T : Singleton<T>, new()
{
    static T? _instance;
    static bool applicationIsQuitting;

    /// <summary>
    /// Found in the scene or created on first use. Null when the program is ending and the object is gone: a caller has nothing left to do then.
    /// </summary>
    public static T Instance
    {
        get
        {
            if (_instance is { IsDestroyed: false }) return _instance;
            if (applicationIsQuitting && FrameLoop.IsQuitting)
            {
                Log.Warning($"[Singleton] Instance '{typeof(T).Name}' already destroyed on application quit. Won't create again - returning null.");
                return null!;
            }
            return _instance = FindOrCreate();
        }
    }

    protected internal override void OnDestroyed()
    {
        // Only the end of the program counts. A second copy may be destroyed, or a scene cleared, while the game goes on.
        if (this == _instance && FrameLoop.IsQuitting) applicationIsQuitting = true;
    }

    static T FindOrCreate()
    {
        List<T> living = SceneObjects.FindAll<T>(inactive: true);
        if (living.Count > 1)
            Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening the scene might fix it.");
        if (living.Count > 0)
        {
            Log.Info($"[Singleton] Using instance already created: {living[0].Object.Name}");
            return living[0];
        }
        SceneObject home = new($"(singleton) {typeof(T).Name}") { OutlivesScene = true };
        return home.Add<T>();
    }
}
