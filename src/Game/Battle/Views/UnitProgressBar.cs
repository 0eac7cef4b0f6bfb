namespace Tyrmoria.Game;

/// <summary>A bar that shows a unit's health or mana, over its head or on its button.</summary>
sealed class UnitProgressBar : Behaviour
{
    float m_MaxValue = 1;

    Bar FillImage => (Bar)Object;

    public void Setup(float value, float maxValue)
    {
        m_MaxValue = maxValue;
        SetValue(value);
    }

    public void SetValue(float value) => FillImage.Value = m_MaxValue > 0 ? value / m_MaxValue : 0;
    public void Show() => Object.SetActive(true);
    public void Hide() => Object.SetActive(false);
}
