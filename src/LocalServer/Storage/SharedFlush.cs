namespace Tyrmoria.LocalServer;

/// <summary>
/// Answers wait here until the disk has what they tell. Whoever comes while it is being flushed shares the next flush with all others who do: a hundred
/// players wait for two flushes, and not for a hundred.
/// </summary>
sealed class SharedFlush(Action flush)
{
    readonly Lock m_Lock = new();

    /// <summary>What was written, counted, and how much of it the last flush takes along.</summary>
    long m_Written, m_Taken;
    TaskCompletionSource? m_Next;
    Task m_Last = Task.CompletedTask;

    public void Note()
    {
        lock (m_Lock) m_Written++;
    }

    /// <summary>Ends when everything that was written before is on the disk, and fails when it could not get there.</summary>
    public Task Wait()
    {
        TaskCompletionSource flushed;
        Task last;
        lock (m_Lock)
        {
            if (m_Taken == m_Written) return m_Last;
            if (m_Next is not null) return m_Next.Task;
            m_Next = flushed = new(TaskCreationOptions.RunContinuationsAsynchronously);
            last = m_Last;
        }
        // The first one does it for all who come until the last flush has ended.
        Task.WaitAny(last);
        lock (m_Lock) (m_Last, m_Next, m_Taken) = (flushed.Task, null, m_Written);
        try
        {
            flush();
            flushed.SetResult();
        }
        catch (Exception reason)
        {
            // The flush has failed: whoever asks again has it tried again.
            lock (m_Lock) m_Taken = -1;
            flushed.SetException(reason);
        }
        return flushed.Task;
    }
}
