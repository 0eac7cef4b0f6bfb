namespace Tyrmoria.Game;

/// <summary>Restarts the game after a refusal that a new start may solve. Only once: if that doesn't help, the player has to be told.</summary>
static class AutomaticRestart
{
    static bool s_WasUsed;

    /// <summary>False if the game was restarted already since the player was last in it.</summary>
    public static bool Try()
    {
        if (s_WasUsed || UIManager.Instance is not { } game) return false;
        s_WasUsed = true;
        game.RestartGame();
        return true;
    }

    public static void Forget() => s_WasUsed = false;
}
