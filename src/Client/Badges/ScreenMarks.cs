namespace Tyrmoria.Client;

/// <summary>
/// What a screen has for the player who hasn't opened it: a red dot, or a light on its building. Each feature says in one line
/// when that is so, and every button and building that leads there shows it.
/// </summary>
public sealed class ScreenMarks
{
    /// <summary>Something waits to be claimed or read.</summary>
    public static ScreenMarks Badges { get; } = new();

    /// <summary>It is worth a visit: new goods, a new season.</summary>
    public static ScreenMarks Highlights { get; } = new();

    /// <summary>It opens later, and says when.</summary>
    public static ScreenMarks Locks { get; } = new();

    readonly Dictionary<string, Func<bool>> m_Questions = [];

    /// <summary>With the name of the screen whose answer may be another now.</summary>
    public event Action<string>? OnChanged;

    /// <param name="screen">the name under which it opens</param>
    /// <param name="listen">each gets what is to be called when the answer may have changed: <c>update => MailManager.OnRead += update</c></param>
    public void Register(string screen, Func<bool> isShown, params ReadOnlySpan<Action<Action>> listen)
    {
        if (!m_Questions.TryAdd(screen, isShown)) return;
        Action update = () => Update(screen);
        foreach (Action<Action> to in listen) to(update);
    }

    public void Update(string screen) => OnChanged.RaiseSafely(screen);

    /// <summary>Time alone may have changed an answer.</summary>
    public void UpdateAll()
    {
        foreach (string screen in m_Questions.Keys) Update(screen);
    }

    public bool IsShown(string? screen) => screen is not null && m_Questions.TryGetValue(screen, out Func<bool>? ask) && ask();
}
