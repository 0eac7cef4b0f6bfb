namespace Tyrmoria.LocalServer;

/// <summary>
/// Replies wait here until the changes that they tell of are on the disk. All replies that come during a flush share the next one: a hundred players wait for
/// two flushes, and not for a hundred.
/// </summary>
sealed class SharedFlush(Action flush)
{
    readonly Lock m_Lock = new();

    /// <summary>The number of writes so far, and how many of them the last flush includes.</summary>
    long m_Written, m_Taken;
    TaskCompletionSource? m_Next;
    Task m_Last = Task.CompletedTask;

    public void Note()
    {
        lock (m_Lock) m_Written++;
    }

    /// <summary>Completes when everything that was written before is on the disk, and fails when the flush has failed.</summary>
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
        // The first caller flushes for all others who come before the last flush has ended.
        Task.WaitAny(last);
        lock (m_Lock) (m_Last, m_Next, m_Taken) = (flushed.Task, null, m_Written);
        try
        {
            flush();
            flushed.SetResult();
        }
        catch (Exception reason)
        {
            // The flush has failed: the next request tries it again.
            lock (m_Lock) m_Taken = -1;
            flushed.SetException(reason);
        }
        return flushed.Task;
    }
}
