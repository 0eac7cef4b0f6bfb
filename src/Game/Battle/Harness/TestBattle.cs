using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>A battle that needs neither server nor player.</summary>
/// <param name="Seed">The same number gives the same battle; without one each is different.</param>
sealed record TestBattle(IMissionConfig Mission, IReadOnlyList<ISquad> Army, bool IsAutoBattle = true, ulong? Seed = null)
{
    /// <summary>A mission of the campaign, "1-1" for the first one, against an army of <c>balance/armies.json</c>.</summary>
    /// <exception cref="ArgumentException">There is no such mission or army; the message names those that exist.</exception>
    public static TestBattle OfCampaign(string mission, string army, ulong? seed)
    {
        MissionData data = TestMissions.Find(mission) ?? throw new ArgumentException($"There is no mission '{mission}'. Episodes begin with {string.Join(", ", TestMissions.Names.Take(12))} …");
        List<ISquad> squads = TestArmies.Find(army) ?? throw new ArgumentException($"There is no army '{army}'. There are: {string.Join(", ", TestArmies.Names)}");
        return new(new CampaignMissionConfig(data, MissionDifficulty.Normal), squads, Seed: seed);
    }
}
