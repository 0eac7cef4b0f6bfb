namespace Tyrmoria.LocalServer;

/// <summary>
/// The players and the world in memory. All players that the current transaction uses are held until it ends, and then saved together or dropped together.
/// </summary>
sealed class Ledgers(PlayerStore store, Func<DateTime> clock)
{
    /// <summary>More players than play at the same time. Further players are read from the file for each of their actions.</summary>
    const int MostInMemory = 600;

    readonly Dictionary<string, LinkedListNode<PlayerState>> m_Players = [];

    /// <summary>The player who was used last is at the end.</summary>
    readonly LinkedList<PlayerState> m_ByUse = [];
    readonly HashSet<PlayerState> m_Held = [];
    WorldState? m_World;

    /// <summary>The players who have caught up in the current minute and haven't changed since.</summary>
    readonly HashSet<string> m_UpToDate = [];
    long m_Minute;

    public WorldState World => m_World ??= new WorldState(this, store, clock);

    /// <summary>Null when there is no such player.</summary>
    public PlayerState? Find(string id)
    {
        if (!m_Players.TryGetValue(id, out LinkedListNode<PlayerState>? place))
        {
            if (store.ReadPlayer(id) is not var (supportId, createdAt)) return null;
            m_Players[id] = place = m_ByUse.AddLast(new PlayerState(id, supportId, createdAt, store, clock));
        }
        if (m_Held.Add(place.Value))
        {
            m_ByUse.Remove(place);
            m_ByUse.AddLast(place);
        }
        return place.Value;
    }

    /// <summary>Creates an account. Its parts are created when they are first used.</summary>
    public PlayerState Add(string id, string identity)
    {
        store.AddPlayer(id, identity, store.NextSupportId(), clock());
        return Find(id)!;
    }

    /// <summary>
    /// Whether the player has caught up in this minute. New letters come from what a player does and from timers, which expire at full minutes. What neighbours
    /// do in between may wait until the next minute.
    /// </summary>
    public bool IsUpToDate(PlayerState player, DateTime now)
    {
        long minute = now.Ticks / TimeSpan.TicksPerMinute;
        if (minute != m_Minute) m_UpToDate.Clear();
        m_Minute = minute;
        return m_UpToDate.Contains(player.Id);
    }

    public void Save()
    {
        m_World?.Save();
        foreach (PlayerState player in m_Held)
        {
            bool hasChanged = player.Save();
            if (player.HasCaughtUp) m_UpToDate.Add(player.Id);
            else if (hasChanged) m_UpToDate.Remove(player.Id);
            player.HasCaughtUp = false;
        }
    }

    public void Release()
    {
        store.Settle();
        m_Held.Clear();
        for (; m_ByUse.Count > MostInMemory; m_ByUse.RemoveFirst()) m_Players.Remove(m_ByUse.First!.Value.Id);
    }

    /// <summary>Drops the copies in memory, and their unsaved changes with them.</summary>
    public void Forget()
    {
        store.Forget();
        m_World = null;
        foreach (PlayerState player in m_Held)
        {
            if (m_Players.Remove(player.Id, out LinkedListNode<PlayerState>? place)) m_ByUse.Remove(place);
            m_UpToDate.Remove(player.Id);
        }
        m_Held.Clear();
    }
}
