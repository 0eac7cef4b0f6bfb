namespace Tyrmoria.DevTools;

/// <summary>Where the player's gold, memory dust and crystals come from.</summary>
static class Income
{
    static readonly Dictionary<string, (long Gold, long Dust, long Crystals)> s_Sources = [];

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <param name="work">that earns and doesn't pay</param>
    public static bool From(string source, Func<bool> work)
    {
        (long gold, long dust, long crystals) = (Player.Gold, HeroTraining.Dust, Player.Gems);
        bool isDone = work();
        (long Gold, long Dust, long Crystals) sum = s_Sources.GetValueOrDefault(source);
        s_Sources[source] = (sum.Gold + Player.Gold - gold, sum.Dust + HeroTraining.Dust - dust, sum.Crystals + Player.Gems - crystals);
        return isDone;
    }

    public static IEnumerable<string> Tell() => s_Sources.OrderByDescending(static source => source.Value.Gold)
        .Select(static source => $"{source.Key,-16} {source.Value.Gold,9} {source.Value.Dust,7} {source.Value.Crystals,9}");
}
