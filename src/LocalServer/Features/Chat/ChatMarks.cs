namespace Tyrmoria.LocalServer;

/// <summary>The last line that each listener was given. Who has no mark is told the last lines again; the client knows them by their numbers.</summary>
/// <param name="pause">after which everybody who still listens has asked again</param>
sealed class ChatMarks(TimeProvider clock, TimeSpan pause)
{
    const int FirstLimit = 256;

    readonly Lock m_Lock = new();
    readonly Dictionary<(string Token, string? Guild), (long Line, long Heard)> m_Marks = [];
    int m_Limit = FirstLimit;

    public long Find(string token, string? guild)
    {
        lock (m_Lock)
        {
            if (!m_Marks.TryGetValue((token, guild), out (long Line, long Heard) mark)) return 0;
            m_Marks[(token, guild)] = (mark.Line, clock.GetTimestamp());
            return mark.Line;
        }
    }

    /// <summary>Whoever scrolls back to older lines has heard the later ones all the same.</summary>
    public void Put(string token, string? guild, long line)
    {
        lock (m_Lock)
        {
            m_Marks[(token, guild)] = (Math.Max(line, m_Marks.GetValueOrDefault((token, guild)).Line), clock.GetTimestamp());
            if (m_Marks.Count > m_Limit) ForgetWhoHasLeft();
        }
    }

    /// <summary>As seldom as their number doubles.</summary>
    void ForgetWhoHasLeft()
    {
        foreach (((string, string?) listener, (_, long heard)) in m_Marks)
            if (clock.GetElapsedTime(heard) > 4 * pause) m_Marks.Remove(listener);
        m_Limit = Math.Max(FirstLimit, m_Marks.Count * 2);
    }
}
