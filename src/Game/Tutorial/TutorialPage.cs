using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// The hand that shows the player what to press. It stays with its target, wherever that moves, and everything else lies in the shade,
/// because it can't be pressed.
/// </summary>
sealed partial class TutorialPage : Singleton<TutorialPage>, ITutorialPage
{
    public const int AboveDialogs = 9000;

    Canvas m_Sheet = null!;
    TutorialShade m_Shade = null!;
    TutorialHand m_TutorialHand = null!;
    Func<SKRect?>? m_From, m_To, m_Light;

    /// <summary>Whoever carries something has understood, and needs the light to see where it goes.</summary>
    public static SceneObject? Carried { get; set; }

    protected override void OnCreated()
    {
        m_Sheet = new Canvas("tutorial", Object) { SortingOrder = AboveDialogs, TakesInput = false };
        m_Shade = new TutorialShade(m_Sheet);
        m_TutorialHand = new TutorialHand(m_Sheet);
        m_Sheet.SetActive(false);
    }

    /// <summary>The gate has let nothing through: this was the wrong thing. Where something is dragged to may be pressed as well.</summary>
    [Listens(typeof(Pointers), nameof(Pointers.PressBegan))]
    void OnPress(SceneObject? hit)
    {
        if (TutorialManager.Instance.IsActive() && hit is null && m_To?.Invoke()?.Contains(Touched.X, Touched.Y) != true) CallBack();
    }

    static Vector2 Touched => Interface.ToUnits(InputState.PointerPosition);

    /// <summary>Leads the player's eye back to what can be pressed.</summary>
    public void CallBack()
    {
        if (!IsActive()) return;
        m_Shade.CallBack();
        m_TutorialHand.Hop();
        SoundController.Instance?.PlaySound("Sounds/UI/error");
    }

    /// <summary>Enter does what the hand shows.</summary>
    public void PressPointed()
    {
        if (Pointed is ({ } from, { } to)) StartRoutine(Carry(Middle(from), Middle(to)));
        else if ((TutorialManager.Instance.GetInteractionLockObject() ?? (Pointed.From is { } shown ? Pointers.At(Middle(shown)) : null)) is { } target)
            Pointers.Click(target);
    }

    static Vector2 Middle(SKRect area) => new(area.MidX, area.MidY);

    /// <summary>A finger that nobody sees, slowly enough for the eye.</summary>
    static IEnumerator Carry(Vector2 from, Vector2 to)
    {
        const float Seconds = 0.5f;
        InputState.Press(InputState.Keys, from * Interface.Scale);
        for (float passed = 0; passed < Seconds; passed += GameTime.UnscaledDeltaTime)
        {
            yield return null;
            InputState.Move(InputState.Keys, Vector2.Lerp(from, to, passed / Seconds) * Interface.Scale);
        }
        InputState.Release(InputState.Keys, to * Interface.Scale);
    }

    /// <summary>Nothing else may open while it points.</summary>
    public bool IsActive() => m_From is not null;

    /// <summary>Where the finger points now, and where it drags what it takes there.</summary>
    public (SKRect? From, SKRect? To) Pointed => (m_From?.Invoke(), m_To?.Invoke());

    /// <param name="place">the target's area, asked for in each frame; none while it can't be seen</param>
    /// <param name="light">what stays in the light with it</param>
    public void ShowHand(Func<SKRect?> place, Func<SKRect?>? light = null) => Show(place, null, light);

    public void DragHand(Func<SKRect?> from, Func<SKRect?> to) => Show(from, to, null);

    /// <summary>Somebody speaks of it meanwhile, and whoever speaks stays in the light.</summary>
    public void ShowHandBesideSpeaker(Func<SKRect?> place) => ShowHand(place, static () => new SKRect(0, 0, Interface.Size.X, Interface.Size.Y));

    void Show(Func<SKRect?> from, Func<SKRect?>? to, Func<SKRect?>? light)
    {
        (m_From, m_To, m_Light) = (from, to, light);
        m_TutorialHand.Restart();
        m_Sheet.SetActive(true);
        Follow();
    }

    public void HideHand()
    {
        if (!IsActive()) return;
        m_From = m_To = m_Light = null;
        Follow();
    }

    public void HideStory() => UIManager.Instance?.HideDialog(typeof(StoryDialogueDialog));

    protected override void LateUpdate()
    {
        if (!m_Sheet.ActiveSelf) return;
        m_Sheet.Alpha = Carried is { ActiveInTree: true } ? 0 : 1;
        m_TutorialHand.Advance(GameTime.UnscaledDeltaTime);
        Follow();
        m_Shade.Advance(GameTime.UnscaledDeltaTime);
        // The next step usually points at something before the light is back.
        if (!IsActive() && !m_Shade.IsSeen) m_Sheet.SetActive(false);
    }

    void Follow()
    {
        m_TutorialHand.Point(m_From?.Invoke(), m_To?.Invoke());
        m_Shade.Spare(m_TutorialHand.Reach, m_Light?.Invoke());
    }
}
