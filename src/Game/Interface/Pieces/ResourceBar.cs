namespace Tyrmoria.Game;

/// <summary>One currency at the top of the screen. New earnings are counted up, but the counter always ends on the real amount.</summary>
public sealed class ResourceBar : Behaviour
{
    const float AnimationDuration = 1.5f;

    [FromLayout] Counter m_AmountLabel = null!;
    [FromLayout] HudResourceType m_Money;

    // Their sum is the amount that the player has: the part that is shown, the part that is being counted up, and the part that is still to be presented.
    long m_Amount, m_AmountToAdd, m_Expected;
    double m_Counted, m_PerSecond;
    float m_Delay;

    bool IsCounting => m_AmountToAdd > 0;

    /// <summary>Where coins that were earned fly to.</summary>
    public Widget Target => m_AmountLabel;

    /// <summary>Shows or hides the plus. Without it the counter lets presses through, because a screen below it may wait for a press anywhere.</summary>
    public void SetButton(bool isOn)
    {
        m_AmountLabel.Plus = isOn;
        m_AmountLabel.Click.RemoveAdded();
        if (isOn) m_AmountLabel.Click.Add(OnClick);
    }

    void OnClick()
    {
        MaterialsDataStorage materials = MaterialsDataStorage.Instance;
        if (!WhereMore.Open(m_Money == HudResourceType.Gold ? materials.Gold : materials.Crystals)) CrystalSources.Tell();
    }

    /// <summary>Sets the amount that the player has now.</summary>
    public void SetValue(long current)
    {
        if (m_Amount >= current) m_AmountToAdd = m_Expected = 0;
        m_Expected = Math.Min(m_Expected, current);
        m_AmountToAdd = Math.Min(m_AmountToAdd, current - m_Expected);
        m_Amount = current - m_Expected - m_AmountToAdd;
        Draw();
    }

    /// <summary>Leaves a part of the player's amount out of the counter until it is presented with <see cref="AddValueAnimated"/>.</summary>
    public void Expect(long amount)
    {
        amount = Math.Clamp(amount, 0, m_Amount);
        m_Amount -= amount;
        m_Expected += amount;
        Draw();
    }

    /// <summary>Counts up a part of the player's amount, because it is new.</summary>
    /// <param name="delay">seconds until the first coin arrives</param>
    public void AddValueAnimated(long amount, float delay)
    {
        if (!Object.ActiveInTree) return;
        m_Delay = IsCounting ? 0 : delay;
        long expected = Math.Min(amount, m_Expected), other = Math.Clamp(amount - expected, 0, m_Amount);
        m_Expected -= expected;
        m_Amount -= other;
        m_AmountToAdd += expected + other;
        m_PerSecond = m_AmountToAdd / AnimationDuration;
        m_Counted = 0;
        Draw();
    }

    /// <summary>Shows all of it at once.</summary>
    public void Settle()
    {
        m_Amount += m_AmountToAdd + m_Expected;
        m_AmountToAdd = m_Expected = 0;
        Draw();
    }

    protected override void Update()
    {
        if (!IsCounting || (m_Delay -= GameTime.UnscaledDeltaTime) > 0) return;
        m_Counted += GameTime.UnscaledDeltaTime * m_PerSecond;
        long step = Math.Min((long)m_Counted, m_AmountToAdd);
        if (step == 0) return;
        m_Counted -= step;
        m_Amount += step;
        m_AmountToAdd -= step;
        Draw();
    }

    protected override void OnDisabled() => Settle();

    void Draw() => m_AmountLabel.Text = UIHelper.FormatLongNumber(m_Amount);
}
