using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The hand that shows the player what to press. It follows its target, and everything else is darkened, because it can't be pressed.</summary>
sealed partial class TutorialPage : Singleton<TutorialPage>, ITutorialPage
{
    public const int AboveDialogs = 9000;

    Canvas m_Sheet = null!;
    TutorialShade m_Shade = null!;
    TutorialHand m_TutorialHand = null!;
    Func<SKRect?>? m_From, m_To, m_Light;

    /// <summary>
    /// The object that the player is dragging. Hand and shade are hidden meanwhile: the lesson is understood, and the player must see where to drop the object.
    /// </summary>
    public static SceneObject? Carried { get; set; }

    protected override void OnCreated()
    {
        m_Sheet = new Canvas("tutorial", Object) { SortingOrder = AboveDialogs, TakesInput = false };
        m_Shade = new TutorialShade(m_Sheet);
        m_TutorialHand = new TutorialHand(m_Sheet);
        m_Sheet.SetActive(false);
    }

    /// <summary>
    /// If the gate has blocked the press, the player has pressed the wrong thing. A press on the destination of a drag doesn't count as wrong.
    /// </summary>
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

    /// <summary>Does what the hand shows, when the player presses Enter.</summary>
    public void PressPointed()
    {
        if (Pointed is ({ } from, { } to)) StartRoutine(Carry(Middle(from), Middle(to)));
        else if ((TutorialManager.Instance.GetInteractionLockObject() ?? (Pointed.From is { } shown ? Pointers.At(Middle(shown)) : null)) is { } target)
            Pointers.Click(target);
    }

    static Vector2 Middle(SKRect area) => new(area.MidX, area.MidY);

    /// <summary>Simulates a drag, slowly enough for the player to see it.</summary>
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

    /// <summary>Whether the hand points at something. Meanwhile nothing else may open.</summary>
    public bool IsActive() => m_From is not null;

    /// <summary>The area that the finger points at now, and the destination if it shows a drag.</summary>
    public (SKRect? From, SKRect? To) Pointed => (m_From?.Invoke(), m_To?.Invoke());

    /// <param name="place">returns the target's area, or null while it can't be seen; called in each frame</param>
    /// <param name="light">returns an area that stays bright together with the target</param>
    public void ShowHand(Func<SKRect?> place, Func<SKRect?>? light = null) => Show(place, null, light);

    public void DragHand(Func<SKRect?> from, Func<SKRect?> to) => Show(from, to, null);

    /// <summary>Points at the topic of a story dialogue. Nothing is darkened, so that the speaker stays bright.</summary>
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
        // The sheet stays until the shade has faded out, because the next step usually points at something before that.
        if (!IsActive() && !m_Shade.IsSeen) m_Sheet.SetActive(false);
    }

    void Follow()
    {
        m_TutorialHand.Point(m_From?.Invoke(), m_To?.Invoke());
        m_Shade.Spare(m_TutorialHand.Reach, m_Light?.Invoke());
    }
}
