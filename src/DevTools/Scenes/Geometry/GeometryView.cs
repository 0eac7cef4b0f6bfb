/*
 * Shows one geometry test at a time, chosen by tab. OnClickTab hands the test to the sketch, which
 * draws it and moves its handles, and builds a slider for each of its dials. A moved slider only
 * writes to its dial; the test reads the new value from there. The tests live as long as the view.
 */
using System.Globalization;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>The rules of the battlefield as pictures whose parts can be dragged.</summary>
sealed class GeometryView : BaseDialog
{
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] Sketch m_Sketch = null!;
    [FromLayout] Label m_Hint = null!;
    [FromLayout] Box m_Dials = null!;
    [FromLayout] Button m_Deed = null!;
    [FromLayout] Label m_DeedText = null!;

    /// <summary>
    /// The index of a tab picks the test, so the order here must match that of the tabs in the
    /// layout.
    /// </summary>
    readonly GeometryTest[] m_Tests = [new TestConeIntersection(), new TestRectIntersection(), new TestAngle(), new TestPointOnRect(), new TestCharge()];

    /// <summary>
    /// Made at first use, because m_Tabs is still null while the view is being constructed.
    /// </summary>
    TabViews Tabs => field ??= new(m_Tabs, OnClickTab);

    protected override void OnShow()
    {
        base.OnShow();
        OnClickTab(0);
    }

    public void OnClickTab(int index)
    {
        Tabs.Select(index);
        GeometryTest test = m_Tests[index];
        m_Sketch.Test = test;
        m_Hint.Text = test.Hint;
        m_Deed.SetActive(test.Deed is not null);
        m_DeedText.Text = test.Deed?.Name ?? "";
        while (m_Dials.Children.Count > 0) m_Dials.Children[0].DestroyNow();
        foreach (Dial dial in test.Dials) Add(dial);
    }

    void Add(Dial dial)
    {
        Label name = new("name", m_Dials) { Style = "note" };
        Slider slider = new("slider", m_Dials) { Min = dial.Least, Max = dial.Most, Value = dial.Value };
        void Tell() => name.Text = string.Create(CultureInfo.InvariantCulture, $"{dial.Name}: {dial.Value:0.##}");
        slider.Changed.Add(() =>
        {
            dial.Value = slider.Value;
            Tell();
        });
        Tell();
    }

    /// <summary>
    /// Does nothing for a test without a deed, whose button is hidden anyway.
    /// </summary>
    void OnClickDeed() => m_Sketch.Test?.Deed?.Do();
}
