namespace Tyrmoria.Game;

/// <summary>Some refusals only mean that the start has to be made anew. Once: what doesn't help then never will, and the player has to know.</summary>
static class AutomaticRestart
{
    static bool s_WasUsed;

    /// <summary>False when it was tried since the player was last in the game.</summary>
    public static bool Try()
    {
        if (s_WasUsed || UIManager.Instance is not { } game) return false;
        s_WasUsed = true;
        game.RestartGame();
        return true;
    }

    public static void Forget() => s_WasUsed = false;
}
