using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>A battle has been decided, and its scene waits for the server's reply.</summary>
public sealed class BattleEnd(Contexts contexts)
{
    public Contexts Contexts => contexts;
    public bool IsVictory { get; } = contexts.gameState.gameOver.Victory;
    public int Stage { get; } = contexts.gameState.stage.Current;
    public int MaxStages { get; } = contexts.gameState.stage.Max;

    /// <summary>Ends the wait, with a reply or without one.</summary>
    public void Store(JsonObject? reply) => contexts.gameState.ReplaceGameOverResult(reply);

    /// <summary>For a fight that ended too late to count: takes over the crystals that the server has given back.</summary>
    public void TakeBack(Error error)
    {
        if (error.m_RequestResponse is { } told && told.ContainsKey("crystals"))
            PlayerProfile.Instance.SetGems(told.GetInt("crystals", PlayerProfile.Instance.Gems));
    }

    /// <summary>The server has already closed the battle, so it doesn't count.</summary>
    /// <returns>true: the error is handled</returns>
    public bool TimeOut()
    {
        contexts.gameState.isGameOverTimeout = true;
        Store(null);
        return true;
    }
}
