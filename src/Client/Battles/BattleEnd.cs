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

    /// <summary>The server has given the battle up; nothing of it counts.</summary>
    /// <returns>that the error is dealt with</returns>
    public bool TimeOut()
    {
        contexts.gameState.isGameOverTimeout = true;
        Store(null);
        return true;
    }
}
