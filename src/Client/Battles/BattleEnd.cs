using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>A battle has been decided, and its scene waits for what the server says of it.</summary>
public sealed class BattleEnd(Contexts contexts)
{
    public Contexts Contexts => contexts;
    public bool IsVictory { get; } = contexts.gameState.gameOver.Victory;
    public int Stage { get; } = contexts.gameState.stage.Current;
    public int MaxStages { get; } = contexts.gameState.stage.Max;

    /// <summary>The wait is over, with a reply or without one.</summary>
    public void Store(JsonObject? reply) => contexts.gameState.ReplaceGameOverResult(reply);

    /// <summary>What a fight has cost that nobody waited for: the server has given it back.</summary>
    public void TakeBack(Error error)
    {
        if (error.m_RequestResponse is { } told && told.ContainsKey("crystals"))
            PlayerProfile.Instance.SetGems(told.GetInt("crystals", PlayerProfile.Instance.Gems));
    }

    /// <summary>The server has given the battle up; nothing of it counts.</summary>
    /// <returns>that the error is dealt with</returns>
    public bool TimeOut()
    {
        contexts.gameState.isGameOverTimeout = true;
        Store(null);
        return true;
    }
}
