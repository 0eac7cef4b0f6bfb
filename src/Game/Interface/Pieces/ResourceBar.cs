using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>
/// One kind of money at the top of the screen. What was just earned is counted up; whatever happens meanwhile, the counter
/// ends on the real amount.
/// </summary>
public sealed class ResourceBar : Behaviour
{
    const float AnimationDuration = 1.5f, EffectDelay = 0.3f;

    [FromLayout] Counter m_AmountLabel = null!;

    long m_Amount, m_AmountToAdd;
    double m_Counted, m_PerSecond;
    float m_Delay;

    /// <summary>A click on the bar, while it has its plus.</summary>
    public event Action? Clicked;

    bool IsCounting => m_PerSecond > 0;

    public void SetButton(bool isOn) => m_AmountLabel.Plus = isOn;

    void OnClick()
    {
        if (m_AmountLabel.Plus) Clicked?.Invoke();
    }

    public void SetValue(long current)
    {
        if (!IsCounting || m_Amount >= current) Stop(current);
        else if (current - m_Amount - m_AmountToAdd <= 0) m_AmountToAdd = current - m_Amount;
        else m_Amount = current - m_AmountToAdd;
        Draw();
    }

    public void AddValueAnimated(long amount)
    {
        if (!Object.ActiveInTree) return;
        m_AmountToAdd += amount;
        m_Delay = IsCounting ? 0 : EffectDelay;
        m_PerSecond = m_AmountToAdd / AnimationDuration;
        m_Counted = 0;
    }

    protected override void Update()
    {
        if (!IsCounting || (m_Delay -= GameTime.DeltaTime) > 0) return;
        m_Counted += GameTime.DeltaTime * m_PerSecond;
        long step = Math.Min((long)m_Counted, m_AmountToAdd);
        m_Counted -= step;
        m_Amount += step;
        m_AmountToAdd -= step;
        if (m_AmountToAdd <= 0) Stop(m_Amount);
        if (step > 0) Draw();
    }

    protected override void OnDisabled() => Stop(m_Amount);

    void Stop(long amount)
    {
        m_Amount = amount;
        m_AmountToAdd = 0;
        m_PerSecond = 0;
    }

    void Draw() => m_AmountLabel.Text = UIHelper.FormatLongNumber(m_Amount);
}
