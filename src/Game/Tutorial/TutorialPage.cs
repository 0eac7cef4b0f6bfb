using SkiaSharp;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The hand that shows the player what to press. It stays with its target, wherever that moves.</summary>
sealed class TutorialPage : Singleton<TutorialPage>, ITutorialPage
{
    public const int AboveDialogs = 9000;

    Canvas m_Sheet = null!;
    TutorialHand m_TutorialHand = null!;
    Func<SKRect?>? m_From, m_To;

    public static event Action? OnTutorialHandShow, OnTutorialHandHide;

    protected override void OnCreated()
    {
        m_Sheet = new Canvas("tutorial", Object) { SortingOrder = AboveDialogs, TakesInput = false };
        m_TutorialHand = new TutorialHand(m_Sheet);
        m_Sheet.SetActive(false);
    }

    /// <summary>Nothing else may open while it points.</summary>
    public bool IsActive() => m_From is not null;

    /// <summary>Where the finger points now, and where it drags what it takes there.</summary>
    public (SKRect? From, SKRect? To) Pointed => (m_From?.Invoke(), m_To?.Invoke());

    /// <param name="place">the target's area, asked for in each frame; none while it can't be seen</param>
    public void ShowHand(Func<SKRect?> place) => Show(place, null);

    public void DragHand(Func<SKRect?> from, Func<SKRect?> to) => Show(from, to);

    void Show(Func<SKRect?> from, Func<SKRect?>? to)
    {
        (m_From, m_To) = (from, to);
        m_TutorialHand.Restart();
        m_Sheet.SetActive(true);
        Follow();
        OnTutorialHandShow.RaiseSafely();
    }

    public void HideHand()
    {
        if (!IsActive()) return;
        m_From = m_To = null;
        m_Sheet.SetActive(false);
        OnTutorialHandHide.RaiseSafely();
    }

    public void HideStory() => UIManager.Instance?.HideDialog(typeof(StoryDialogueDialog));

    protected override void LateUpdate()
    {
        if (!IsActive()) return;
        m_TutorialHand.Advance(GameTime.UnscaledDeltaTime);
        Follow();
    }

    void Follow() => m_TutorialHand.Point(m_From?.Invoke(), m_To?.Invoke());
}
