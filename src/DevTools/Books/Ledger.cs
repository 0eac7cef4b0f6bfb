namespace Tyrmoria.DevTools;

/// <summary>Where the player's gold, memory dust and crystals come from, and where they go.</summary>
static class Ledger
{
    static readonly Dictionary<string, (long Gold, long Dust, long Crystals)> s_Lines = [];

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <param name="work">the action that earns or pays</param>
    public static bool Enter(string line, Func<bool> work)
    {
        (long gold, long dust, long crystals) = (Player.Gold, HeroTraining.Dust, Player.Gems);
        bool isDone = work();
        (long Gold, long Dust, long Crystals) sum = s_Lines.GetValueOrDefault(line);
        s_Lines[line] = (sum.Gold + Player.Gold - gold, sum.Dust + HeroTraining.Dust - dust, sum.Crystals + Player.Gems - crystals);
        return isDone;
    }

    public static IEnumerable<string> Tell() => s_Lines.Where(static line => line.Value != default).OrderByDescending(static line => line.Value.Gold)
        .Select(static line => $"{line.Key,-20} {line.Value.Gold,9} {line.Value.Dust,7} {line.Value.Crystals,9}");
}
