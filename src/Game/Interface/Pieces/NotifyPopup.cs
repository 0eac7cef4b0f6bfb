using System.Numerics;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A short notice that comes down from above and goes by itself, or when it is pressed.</summary>
public sealed class NotifyPopup : BehaviourOn<Canvas>
{
    const int Order = 9000;
    const float SlideSeconds = 0.2f, StaySeconds = 2, MoreForLetter = 0.05f;
    const int ShortText = 40;

    [FromLayout] Label m_Text = null!;
    [FromLayout] Widget m_Toast = null!;

    Action? m_HideCallback;
    Tween? m_Way;

    public bool IsShown => Object.ActiveInTree;

    public void Show(string text, Action? hideCallback = null)
    {
        Action? replaced = m_HideCallback;
        m_HideCallback = hideCallback;
        m_Way?.Kill();
        m_Text.Text = text;
        Home.SortingOrder = Order;
        Object.SetActive(true);
        Vector2 above = new(0, -160);
        m_Toast.Offset = above;
        float stay = StaySeconds + MoreForLetter * Math.Max(0, text.Length - ShortText);
        m_Way = new Sequence()
            .Append(Tweens.To(SlideSeconds, () => m_Toast.Offset, value => m_Toast.Offset = value, Vector2.Zero).WithEase(Ease.OutBack))
            .AppendInterval(stay)
            .Append(Tweens.To(SlideSeconds, () => m_Toast.Offset, value => m_Toast.Offset = value, above).WithEase(Ease.InQuad))
            .InRealTime().OwnedBy(Object).OnEnd(Finish);
        SoundController.Instance?.PlaySound("Sounds/UI/toast");
        // The notice that it replaces has ended too: whoever waits for that goes on, and may show the next one.
        replaced?.Invoke();
    }

    public void OnPointerClick() => Finish();

    void Finish()
    {
        m_Way?.Kill();
        m_Way = null;
        Object.SetActive(false);
        Action? callback = m_HideCallback;
        m_HideCallback = null;
        callback?.Invoke();
    }
}
