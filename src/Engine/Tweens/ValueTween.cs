namespace Tyrmoria.Engine;

/// <summary>Leads one value from where it is to another.</summary>
sealed class ValueTween<T> : Tween where T : struct
{
    readonly Func<T> m_Get;
    readonly Action<T, float> m_Set;
    T m_From;

    /// <param name="seconds">How long it takes.</param>
    /// <param name="get">Called once, when the tween starts.</param>
    /// <param name="set">Gets the first value and the share of the way done.</param>
    public ValueTween(float seconds, Func<T> get, Action<T, float> set)
    {
        Length = Math.Max(seconds, 0);
        m_Get = get;
        m_Set = set;
    }

    private protected override void Begin() => m_From = m_Get();
    private protected override void Show(float time) => m_Set(m_From, Ease.At(Length > 0 ? time / Length : 1));
}
