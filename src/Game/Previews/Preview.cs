using System.Reflection;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>
/// Stands beside a screen and fills it with invented data: its usual look and its awkward moments. Pictures on demand, the
/// showroom and the screen's automatic test all use it.
/// </summary>
abstract class Preview
{
    /// <param name="Seconds">how long the screen is left alone before the picture is taken</param>
    public sealed record Moment(string Name, Action Show, float Seconds);

    readonly List<Moment> m_Moments = [];

    /// <summary>Of the screen: a preview of <c>QuestsDialog</c> is called <c>QuestsDialogPreview</c>.</summary>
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

    protected void Add(string name, Action show, float seconds = 0.6f) => m_Moments.Add(new Moment(name, show, seconds));

    protected static T Dialog<T>() where T : BaseDialog =>
        UIManager.Instance!.GetDialog<T>() ?? throw new InvalidOperationException($"{typeof(T).Name} has no layout file");

    public static IReadOnlyList<Preview> All { get; } =
    [
        .. typeof(Preview).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Preview)) && !type.IsAbstract)
            .Select(static type => (Preview)Activator.CreateInstance(type, nonPublic: true)!).OrderBy(static preview => preview.Name, StringComparer.Ordinal),
    ];

    /// <summary>"QuestsDialog" or "QuestsDialog/empty"; none when there is no such screen or moment.</summary>
    public static Moment? Find(string name)
    {
        string[] words = name.Split('/', 2);
        Preview? preview = All.FirstOrDefault(preview => preview.Name.Equals(words[0], StringComparison.OrdinalIgnoreCase));
        return words.Length == 1 ? preview?.Moments[0] : preview?.Moments.FirstOrDefault(moment => moment.Name == words[1]);
    }

    public static void Show(Moment moment)
    {
        Node scene = new("scene");
        UIManager manager = scene.Add(new UIManager(scene));
        manager.ResourcesHud?.SetGoldValue(128480);
        manager.ResourcesHud?.SetGemsValue(1640);
        moment.Show();
    }
}
