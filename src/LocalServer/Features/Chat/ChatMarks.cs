namespace Tyrmoria.LocalServer;

/// <summary>
/// Remembers the last line that each client has got. A client without a mark gets the stored lines again; it recognises them by their numbers.
/// </summary>
/// <param name="pause">after this time each client that still listens has asked again</param>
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

    /// <summary>A mark never moves back, even when the player scrolls up to older lines.</summary>
    public void Put(string token, string? guild, long line)
    {
        lock (m_Lock)
        {
            m_Marks[(token, guild)] = (Math.Max(line, m_Marks.GetValueOrDefault((token, guild)).Line), clock.GetTimestamp());
            if (m_Marks.Count > m_Limit) ForgetWhoHasLeft();
        }
    }

    /// <summary>Removes the marks of clients that have left. To save time, this happens only when the number of marks has doubled.</summary>
    void ForgetWhoHasLeft()
    {
        foreach (((string, string?) listener, (_, long heard)) in m_Marks)
            if (clock.GetElapsedTime(heard) > 4 * pause) m_Marks.Remove(listener);
        m_Limit = Math.Max(FirstLimit, m_Marks.Count * 2);
    }
}
