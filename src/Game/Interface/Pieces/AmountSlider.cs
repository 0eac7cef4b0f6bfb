namespace Tyrmoria.Game;

/// <summary>How many: by dragging, or one by one with minus and plus, which repeat while they are held.</summary>
public sealed class AmountSlider : Behaviour
{
    [FromLayout] Slider m_Slider = null!;
    [FromLayout] Button m_Less = null!;
    [FromLayout] Button m_More = null!;
    [FromLayout] Label m_Amount = null!;

    /// <summary>Things that are sold by the dozen go up by twelve.</summary>
    int m_Step = 1;
    int m_OutOf;
    Action<int>? m_Changed;

    public int Value => (int)m_Slider.Value * m_Step;

    protected override void OnCreated() => m_Slider.Changed.Add(ShowAmount);

    void Move(int steps) => m_Slider.Choose(m_Slider.Value + steps);

    /// <param name="changed">heard now too</param>
    /// <param name="outOf">"10/35": stands behind the amount when it is given</param>
    public void Show(int value, int max, Action<int> changed, int step = 1, int outOf = 0)
    {
        (m_Step, m_OutOf, m_Changed) = (step, outOf, changed);
        (m_Slider.Min, m_Slider.Max) = (1, Math.Max(1, max / step));
        m_Slider.Value = value / step;
        ShowAmount();
    }

    void ShowAmount()
    {
        m_Amount.Text = UIHelper.FormatLongNumber(Value) + (m_OutOf > 0 ? $"/{UIHelper.FormatLongNumber(m_OutOf)}" : "");
        m_Less.Interactable = m_Slider.Value > m_Slider.Min;
        m_More.Interactable = m_Slider.Value < m_Slider.Max;
        m_Changed?.Invoke(Value);
    }
}
