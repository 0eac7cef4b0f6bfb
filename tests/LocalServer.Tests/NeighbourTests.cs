using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer.Tests;

public class NeighbourTests
{
    [Fact]
    public async Task Neighbours_are_players_with_squads_that_fit_their_level()
    {
        await using TestServer here = await TestServer.Start(), elsewhere = await TestServer.Start();
        static string[] Tell(GameWorld world) => world.Transact(() =>
        {
            return world.Ledgers.World.Neighbours.Ids.Order(StringComparer.Ordinal).Select(id =>
            {
                PlayerState player = world.Player(id);
                HeroState[] squad = [.. player.Armies.Armies[1].Select(place => player.Heroes.Owned[place.HeroId])];
                // Nobody has more than the rules let a player have.
                Assert.All(squad, static hero => Assert.InRange(hero.Level, 1, GameData.Instance.Global.GetUnitMaxLevel(hero.Rank)));
                Assert.Equal(player.Heroes.Owned.Count, squad.Length);
                Assert.Equal(player.Items.Equipment.Count, player.Items.Equipment.Values.DistinctBy(static item => (item.HeroId, item.Slot)).Count());
                return $"{player.Account.Name} {player.Account.Level} {player.Arena.Rating}: {string.Join(", ", squad.Select(hero =>
                    $"{hero.UnitId} {hero.Level}* {player.Items.Equipment.Values.Count(item => item.HeroId == hero.Id)} {player.Items.Equipment.Values.Where(item => item.HeroId == hero.Id).Sum(item => item.Attributes.Sum(static one => one.Value)):0}"))}";
            }).ToArray();
        });
        string[] first = Tell(here.Server.World);
        Assert.Equal(60, first.Length);
        Assert.Contains(first, static line => line.StartsWith("Old Barnaby 5 640: durgo 4* 2", StringComparison.Ordinal));
        Assert.Equal(first, Tell(elsewhere.Server.World));
        await here.Restart();
        Assert.Equal(first, Tell(here.Server.World));
    }
}
