namespace Tyrmoria.Game;

/// <summary>
/// Runs the stages of a table, each as soon as the stages that it needs are done. A stage that fails stops those after it until the player lets it try again.
/// </summary>
sealed class StageDriver(IReadOnlyList<StageRow> rows, Func<StageRow, LoadingStage> make)
{
    readonly Dictionary<StageRow, LoadingStage> m_Stages = rows.ToDictionary(static row => row, make);
    readonly HashSet<StageRow> m_Done = [];

    /// <summary>Shows the player why a stage has failed; the action lets it try again.</summary>
    public required Action<Error, Action> Failed { get; init; }
    public required Action<LoadingStage> Finished { get; init; }

    /// <summary>Further errors wait while this is true.</summary>
    bool m_IsErrorShown;

    public bool IsDone => m_Done.Count == rows.Count;
    public float Progress => (m_Done.Count + rows.Where(row => !m_Done.Contains(row)).Sum(row => m_Stages[row].m_LocalProgress)) / rows.Count;

    /// <summary>Called once a frame. If a stage is done at once, the next ones begin in the same frame.</summary>
    public void Advance()
    {
        int done = m_Done.Count;
        foreach (LoadingStage stage in m_Stages.Values) stage.Advance();
        for (bool goesOn = true; goesOn;)
        {
            goesOn = false;
            foreach (StageRow row in rows)
                if (!m_Done.Contains(row)) goesOn |= Advance(row, m_Stages[row]);
        }
        // The stages that have begun now send their requests in the next frame. The posted action makes that frame begin at once.
        if (m_Done.Count > done) FrameLoop.Post(static () => { });
    }

    /// <summary>Returns true when other stages may begin now.</summary>
    bool Advance(StageRow row, LoadingStage stage)
    {
        if (stage.CurrentState == LoadingStage.State.None && row.After.All(m_Done.Contains)) stage.Start();
        if (stage.IsDone)
        {
            m_Done.Add(row);
            Finished(stage);
            return true;
        }
        if (stage.Error is not { } error || m_IsErrorShown) return false;
        m_IsErrorShown = true;
        Failed(error, TryAgain);
        return false;
    }

    /// <summary>Restarts all stages that have failed: a silent server makes several fail at once, and one press should be enough.</summary>
    void TryAgain()
    {
        m_IsErrorShown = false;
        foreach (LoadingStage stage in m_Stages.Values)
            if (stage.Error is not null) stage.Restart();
    }

    /// <summary>Called when the game restarts, with new stages.</summary>
    public void Abandon()
    {
        foreach (LoadingStage stage in m_Stages.Values) stage.Abandon();
    }
}
