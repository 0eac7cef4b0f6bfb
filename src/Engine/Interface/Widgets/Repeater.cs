using System.Collections;

namespace Tyrmoria.Engine;

/// <summary>Repeats what a press on a widget does for as long as the press is held there: <c>hold="OnClickMore"</c>.</summary>
public sealed class Repeater : BehaviourOn<Widget>, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    const float Faster = 0.9f;

    bool m_IsPressed;
    Routine? m_Going;

    public Signal Held { get; } = new();

    /// <summary>How many times it has been done since the press began.</summary>
    public int Times { get; private set; }

    /// <summary>Returns the seconds until the next repetition, for the number of times that it has been done.</summary>
    public Func<int, float> Pause { get; set; } = EverFaster(0.4f, 0.14f, 0.04f);

    public static Repeater Of(Widget widget) => widget.Get<Repeater>() ?? widget.Add(new Repeater());

    public static Func<int, float> EverFaster(float untilSecond, float slowest, float fastest) =>
        times => times == 1 ? untilSecond : MathF.Max(fastest, slowest * MathF.Pow(Faster, times - 2));

    public void OnPointerDown(PointerEvent pointer)
    {
        m_IsPressed = true;
        Go();
    }

    public void OnPointerUp(PointerEvent pointer) => Stop();

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (m_IsPressed) Go();
    }

    public void OnPointerExit(PointerEvent pointer) => m_Going?.Stop();
    protected override void OnDisabled() => Stop();

    /// <summary>Ends the repetitions until the widget is pressed again.</summary>
    public void Stop()
    {
        m_IsPressed = false;
        m_Going?.Stop();
    }

    void Go()
    {
        m_Going?.Stop();
        Times = 0;
        m_Going = StartRoutine(Repeat());
    }

    IEnumerator Repeat()
    {
        while (m_IsPressed)
        {
            if (Home is not Button { Interactable: false })
            {
                Held.Raise();
                Times++;
            }
            yield return Wait.SteadySeconds(Pause(Math.Max(1, Times)));
        }
    }
}
