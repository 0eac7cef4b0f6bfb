using System.Collections;
using System.Globalization;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A bar with its value, which can fill up before the player's eyes.</summary>
public sealed class CustomProgress : Behaviour
{
    public enum TextViewModeAnimated { Hide = 0, ShowOnStart = 1, ShowOnEnd = 2 }

    /// <summary>The text names the maximum too.</summary>
    [FromLayout] bool m_ShowTwoValues;

    Routine? m_Animation;

    Bar Bar => (Bar)Object;

    public void SetProgress(double value, double maxValue, bool showText)
    {
        if (maxValue <= 0) return;
        StopProgressAnimation();
        Bar.Value = Share(value, maxValue);
        if (showText) SetValueText(m_ShowTwoValues ? $"{Number(value)}/{Number(maxValue)}" : Number(value));
        Bar.Caption.SetActive(showText);
    }

    public void SetProgressAsTimer(TimeSpan timeLeft, double value, double maxValue, bool showText)
    {
        if (maxValue <= 0) return;
        SetProgress(value, maxValue, showText);
        SetValueText(UIHelper.TimeFormatterHourMinSec(timeLeft));
    }

    public void SetMaxState(bool showText)
    {
        StopProgressAnimation();
        Bar.Value = 1;
        Bar.Caption.SetActive(showText);
        SetValueText(showText ? Localization.Get("max") : "");
    }

    public void SetMaxStateAnimated(double startValue, double maxValue, float seconds, TextViewModeAnimated mode)
    {
        SetValueText(Localization.Get("max"));
        Animate(startValue, maxValue, maxValue, seconds, mode, null);
    }

    public void SetProgressAnimated(double startValue, double endValue, double maxValue, float seconds, TextViewModeAnimated mode, Action? callback = null)
    {
        SetProgress(startValue, maxValue, mode == TextViewModeAnimated.ShowOnStart);
        Animate(startValue, endValue, maxValue, seconds, mode, callback);
    }

    public void StopProgressAnimation()
    {
        m_Animation?.Stop();
        m_Animation = null;
        Bar.Caption.SetActive(true);
    }

    /// <summary>The bar behind it.</summary>
    public void SetBackgroundWidth(double value, double maxValue) => Bar.Trailing = maxValue > 0 ? Share(value, maxValue) : 0;

    public void SetValueText(string text) => Bar.Text = text;

    void Animate(double start, double end, double max, float seconds, TextViewModeAnimated mode, Action? callback)
    {
        if (max <= 0) return;
        StopProgressAnimation();
        Bar.Caption.SetActive(mode == TextViewModeAnimated.ShowOnStart);
        m_Animation = StartRoutine(Fill(start, end, max, seconds, mode, callback));
    }

    IEnumerator Fill(double start, double end, double max, float seconds, TextViewModeAnimated mode, Action? callback)
    {
        for (float passed = 0; passed < seconds; passed += GameTime.DeltaTime)
        {
            Bar.Value = Share(start + passed / seconds * (end - start), max);
            yield return null;
        }
        Bar.Value = Share(end, max);
        if (mode == TextViewModeAnimated.ShowOnEnd) Bar.Caption.SetActive(true);
        callback?.Invoke();
    }

    static float Share(double value, double max) => (float)Math.Clamp(value / max, 0, 1);
    static string Number(double value) => value.ToString("0.###", CultureInfo.InvariantCulture);
}
