namespace Tyrmoria.Game;

/// <summary>Lets the player choose an amount: by dragging, or one by one with minus and plus, which repeat while they are held.</summary>
public sealed class AmountSlider : Behaviour
{
    [FromLayout] Slider m_Slider = null!;
    [FromLayout] Button m_Less = null!;
    [FromLayout] Button m_More = null!;
    [FromLayout] Label m_Amount = null!;

    /// <summary>The amount of one step: 12 for things that are sold by the dozen.</summary>
    int m_Step = 1;
    int m_OutOf;
    Action<int>? m_Changed;

    public int Value => (int)m_Slider.Value * m_Step;

    protected override void OnCreated() => m_Slider.Changed.Add(ShowAmount);

    void Move(int steps) => m_Slider.Choose(m_Slider.Value + steps);

    /// <param name="changed">called with each new amount, and once immediately</param>
    /// <param name="outOf">the total that is shown behind the amount, as in "10/35"; 0 for none</param>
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
