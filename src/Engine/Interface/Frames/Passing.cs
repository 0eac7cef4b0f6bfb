namespace Tyrmoria.Engine;

/// <summary>
/// For things that are open only for a moment, such as pop-overs: the back key closes the one that was opened
/// last. A change of the window's size closes them too, because what they point at is elsewhere then.
/// </summary>
public sealed partial class Passing(Action close) : Behaviour
{
    static readonly List<Passing> s_Open = [];

    protected override void OnEnabled() => s_Open.Add(this);
    protected override void OnDisabled() => s_Open.Remove(this);

    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void Close() => close();

    /// <summary>False when nothing is open.</summary>
    public static bool CloseTop()
    {
        if (s_Open.Count == 0) return false;
        s_Open[^1].Close();
        return true;
    }
}
