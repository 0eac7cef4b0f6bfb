using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// Short notices that slide in from the nearer edge one after the other. They disappear by themselves or when they are pressed; the press also reaches what
/// lies below. The callback of a notice is called in any case.
/// </summary>
public sealed partial class NotifyPopup : BehaviourOn<Canvas>
{
    const int Order = 9000;
    const float SlideSeconds = 0.2f, StaySeconds = 2, StaySecondsInQueue = 1, MoreForLetter = 0.06f, MostMore = 3;
    const int ShortText = 20;
    const float Shadow = 12, OpeningSeconds = 0.22f;

    sealed record Notice(string Text)
    {
        public Action? Hidden { get; set; }
    }

    [FromLayout] Label m_Text = null!;
    [FromLayout] Widget m_Toast = null!;

    /// <summary>The first notice is on the screen, the others wait.</summary>
    readonly List<Notice> m_Notices = [];
    Tween? m_Way;
    Vector2? m_Place;
    double m_Settled;

    /// <summary>From 0, outside of the window, to 1, at its place.</summary>
    float m_Shown;

    public bool IsShown => Object.ActiveInTree;

    protected override void OnCreated() => Home.TakesInput = false;

    /// <summary>
    /// Call this when another screen opens or closes. The notice then looks for a new place, but only when the screen's animation is over and everything is
    /// where it stays.
    /// </summary>
    public void LookAgain() => (m_Place, m_Settled) = (null, GameTime.RealtimeSinceStartup + OpeningSeconds);

    /// <summary>The window has another size, so everything has moved, and the text may have another size too.</summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void LeavePlace() => m_Place = null;

    /// <summary>Shows a notice. A text that is already shown or waiting isn't added again.</summary>
    public void Show(string text, Action? hideCallback = null)
    {
        if (m_Notices.Find(notice => notice.Text == text) is { } same)
        {
            same.Hidden += hideCallback;
            return;
        }
        m_Notices.Add(new Notice(text) { Hidden = hideCallback });
        if (m_Notices.Count == 1) ShowFirst();
    }

    protected override void Update()
    {
        foreach (Touch touch in InputState.Touches)
        {
            Vector2 at = Interface.ToUnits(touch.Position);
            if (touch.Phase != TouchPhase.Began || !m_Toast.WorldBox.Contains(at.X, at.Y)) continue;
            Finish();
            return;
        }
    }

    /// <summary>The place is searched here, because everything that changes in this frame has its new position only now.</summary>
    protected override void LateUpdate()
    {
        if (GameTime.RealtimeSinceStartup >= m_Settled) m_Place ??= NoticePlace.Find(m_Toast, m_Text, Home);
        if (m_Place is not { } place) return;
        float hidden = place.Y < Interface.Size.Y / 2 ? -m_Toast.Size.Y - Shadow : Interface.Size.Y + Shadow;
        m_Toast.Offset = new Vector2(place.X, float.Lerp(hidden, place.Y, m_Shown)) - m_Toast.Position;
    }

    /// <summary>Ends the current notice early, also for the back key.</summary>
    public void Finish()
    {
        m_Way?.Kill();
        m_Way = null;
        if (m_Notices.Count == 0) return;
        Action? hidden = m_Notices[0].Hidden;
        m_Notices.RemoveAt(0);
        if (m_Notices.Count > 0) ShowFirst();
        else Object.SetActive(false);
        hidden.RaiseSafely();
    }

    /// <summary>The additional seconds for a long text. A Chinese, Japanese or Korean character says as much as two letters.</summary>
    static float MoreToRead(string text) =>
        Math.Clamp(MoreForLetter * (text.Sum(static letter => letter < '\u2e80' ? 1 : 2) - ShortText), 0, MostMore);

    void ShowFirst()
    {
        string text = m_Notices[0].Text;
        m_Text.Text = text;
        Home.SortingOrder = Order;
        Object.SetActive(true);
        (m_Shown, m_Place, m_Toast.Offset) = (0, null, Interface.Size);
        float stay = (m_Notices.Count > 1 ? StaySecondsInQueue : StaySeconds) + MoreToRead(m_Text.Plain);
        m_Way = new Sequence()
            .AppendInterval((float)Math.Max(0, m_Settled - GameTime.RealtimeSinceStartup))
            .Append(Tweens.To(SlideSeconds, () => m_Shown, value => m_Shown = value, 1).WithEase(Ease.OutBack))
            .AppendInterval(stay)
            .Append(Tweens.To(SlideSeconds, () => m_Shown, value => m_Shown = value, 0).WithEase(Ease.InQuad))
            .InRealTime().OwnedBy(Object).OnEnd(Finish);
        SoundController.Instance?.PlaySound("Sounds/UI/toast");
    }
}
