namespace Tyrmoria.DevTools;

/// <summary>How far the player has come, for a summary.</summary>
static class Progress
{
    public static void Tell()
    {
        PlayerProfile player = PlayerProfile.Instance;
        Console.WriteLine(
            $"\n{player.PlayerName}, level {player.Level}, {UIHelper.FormatLongNumber(player.Gold)} gold, {UIHelper.FormatLongNumber(player.Gems)} crystals");
        foreach (Moves feature in Moves.All)
            foreach (string line in feature.Tell()) Console.WriteLine("  " + line);
    }
}
