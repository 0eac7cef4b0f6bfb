namespace Tyrmoria.Engine;

/// <summary>Several tweens and calls on one line of time.</summary>
public sealed class Sequence : Tween
{
    /// <summary>Time that only passes, or the moment of a call.</summary>
    sealed class Moment : Tween
    {
        public Moment(float seconds) => Length = Math.Max(seconds, 0);
        private protected override void Begin() { }
        private protected override void Show(float time) { }
    }

    // In the order of their starts, those of one moment as they were added.
    readonly List<(float Start, Tween Tween)> m_Parts = [];
    float m_LastStart, m_Shown;

    /// <summary>After everything that is in it.</summary>
    public Sequence Append(Tween tween) => Insert(Length, tween);

    /// <summary>Together with what was added last.</summary>
    public Sequence Join(Tween tween) => Insert(m_LastStart, tween);

    public Sequence AppendInterval(float seconds) => Append(new Moment(seconds));
    public Sequence AppendCallback(Action action) => Append(new Moment(0).OnStart(action));
    public Sequence InsertCallback(float at, Action action) => Insert(at, new Moment(0).OnStart(action));

    public Sequence Insert(float at, Tween tween)
    {
        if (float.IsInfinity(tween.Total)) throw new ArgumentException("An endless tween would keep its sequence from ever ending", nameof(tween));
        tween.Whole = this;
        int index = m_Parts.Count;
        while (index > 0 && m_Parts[index - 1].Start > at) index--;
        m_Parts.Insert(index, (at, tween));
        m_LastStart = at;
        Length = Math.Max(Length, at + tween.Total);
        return this;
    }

    private protected override void Begin() => m_Shown = 0;

    private protected override void Show(float time)
    {
        if (time < m_Shown) ShowBackwards(time);
        else
        {
            for (int i = 0; i < m_Parts.Count && !IsOver; i++)
            {
                (float start, Tween tween) = m_Parts[i];
                if (start > time) break;
                // A tween that ended before the last frame is not shown again: it would overwrite what others have set since.
                if (start + tween.Total < m_Shown) continue;
                tween.Seek(time - start);
                if (time >= start + tween.Total) tween.Arrive();
            }
        }
        m_Shown = time;
    }

    void ShowBackwards(float time)
    {
        for (int i = m_Parts.Count - 1; i >= 0 && !IsOver; i--)
        {
            (float start, Tween tween) = m_Parts[i];
            if (start >= time) tween.Rewind();
            else if (start + tween.Total > time) tween.Seek(time - start);
        }
    }
}
