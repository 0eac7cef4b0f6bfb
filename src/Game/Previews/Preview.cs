using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// Fills a screen with invented data, for its usual look and for difficult cases. Its file lies beside that of the screen. Screenshots and the screen's
/// automatic test use it.
/// </summary>
abstract class Preview
{
    /// <param name="Seconds">how long the screen runs before the picture is taken</param>
    /// <param name="IsTooMuch">more text than any place has room for: some of it may be cut</param>
    /// <param name="Press">the id of the element that is clicked when the screen is there, or null</param>
    public sealed record Moment(string Name, Action Show, float Seconds, bool IsTooMuch = false, string? Press = null);

    readonly List<Moment> m_Moments = [];

    /// <summary>The name of the screen: the preview of <c>QuestsDialog</c> is called <c>QuestsDialogPreview</c>.</summary>
    public string Name => GetType().Name[..^nameof(Preview).Length];

    public IReadOnlyList<Moment> Moments
    {
        get
        {
            if (m_Moments.Count == 0) Describe();
            return m_Moments;
        }
    }

    /// <summary>Names the moments; the first is the usual look.</summary>
    protected abstract void Describe();

    protected void Add(string name, Action show, float seconds = 0.6f, bool isTooMuch = false, string? press = null) =>
        m_Moments.Add(new Moment(name, show, seconds, isTooMuch, press));

    protected static T Dialog<T>() where T : BaseDialog =>
        UIManager.Instance!.GetDialog<T>() ?? throw new InvalidOperationException($"{typeof(T).Name} has no layout file");

    public static IReadOnlyList<Preview> All { get; } =
    [
        .. typeof(Preview).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Preview)) && !type.IsAbstract)
            .Select(static type => (Preview)Activator.CreateInstance(type, nonPublic: true)!).OrderBy(static preview => preview.Name, StringComparer.Ordinal),
    ];

    /// <summary>Finds a moment by a name such as "QuestsDialog" or "QuestsDialog/empty". Null if there is no such screen or moment.</summary>
    public static Moment? Find(string name)
    {
        string[] words = name.Split('/', 2);
        Preview? preview = All.FirstOrDefault(preview => preview.Name.Equals(words[0].Replace("_", ""), StringComparison.OrdinalIgnoreCase));
        return words.Length == 1 ? preview?.Moments[0] : preview?.Moments.FirstOrDefault(moment => moment.Name == words[1]);
    }

    /// <summary>Runs the moment to its end, including its click.</summary>
    /// <param name="furnish">adds a background</param>
    public static void Play(Moment moment, OffscreenHost host, Action? furnish = null)
    {
        Show(moment);
        furnish?.Invoke();
        host.Run(moment.Seconds);
        if (moment.Press is not { } id) return;
        Press(id, host);
        // Otherwise the tooltip of the element under the mouse would cover its neighbours.
        InputState.LeaveWindow();
        host.Run(0.4);
    }

    /// <summary>Clicks the element with this id.</summary>
    public static void Press(string id, OffscreenHost host)
    {
        Widget pressed = Named(id, SceneObjects.Roots) ?? throw new InvalidOperationException($"Nothing on this screen has the id {id}");
        Vector2 at = new Vector2(pressed.WorldBox.MidX, pressed.WorldBox.MidY) * Interface.Scale;
        InputState.Press(InputState.Mouse, at);
        host.Run();
        InputState.Release(InputState.Mouse, at);
    }

    static Widget? Named(string id, IEnumerable<SceneObject> among) =>
        among.Where(static item => item.ActiveSelf).Select(item => item is Widget widget && item.Name == id ? widget : Named(id, item.Children))
            .FirstOrDefault(static found => found is not null);

    /// <summary>Resets the game and shows the moment, so that it looks the same whatever was shown before.</summary>
    public static void Show(Moment moment)
    {
        GenericGameManager.Instance.ResetAll();
        // Answers the requests that the game sends by itself. A preview whose screen sends other requests defines the replies itself.
        ScriptedLine.Use();
        // Only some builds define these pages, so they would make the pictures differ.
        GameConfig.Instance = GameConfig.Instance with { m_SupportEmail = null, m_PolicyUrl = null, m_Community = [] };
        BattleControllerBehaviour.Host = new QuietBattleHost();
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile.Instance.SetGold(128480);
        PlayerProfile.Instance.SetGems(1640);
        moment.Show();
    }
}
