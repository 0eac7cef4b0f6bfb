using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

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

    [Fact]
    public async Task Lists_know_everybody_as_he_is_now()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);

        Person suri = client.Ask(static context => context.People.Find("suri"))!;
        Assert.Equal(("Suri", 11, 905, "lost_and_found"), (suri.Name, suri.Level, suri.Rating, suri.GuildId));
        List<Person> ranked = client.Ask(static context => context.People.ByRating());
        Assert.Equal(60, ranked.Count);
        Assert.Equal(ranked.OrderByDescending(static person => person.Rating), ranked);
        // Whoever grows always finds somebody who is a little stronger.
        double[] powers = [.. ranked.Select(static person => person.Power).Order()];
        Assert.All(powers.Zip(powers.Skip(1)), static pair => Assert.InRange(pair.Second / pair.First, 1, 1.5));

        // Nobody takes another one's name, however it is written.
        client.Ask(static context => { context.Player.Purse.AddCrystals(1000); return 0; });
        Assert.Equal(ErrorCode.WrongName, (int)(await client.Act("PROFILE.RENAME", new JsonObject { ["player_name"] = "suRI" }))["code"]!);
        Assert.Null((await client.Act("PROFILE.RENAME", new JsonObject { ["player_name"] = "Suri the Second" }))["code"]);
        Assert.Equal("Suri the Second", client.Ask(context => context.People.Find(client.PlayerId))!.Name);
    }

    [Fact]
    public async Task Letters_lie_in_the_mailbox_until_their_time_is_over()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);

        client.Ask(static context =>
        {
            context.Letters.Write(context.Player.Id, "mail_pvp_season_reward", Gift.Of(["gold x500", "crystals x20", "iron_dust x5", "item Rare", "avatar_owl"], new Random(1)), context.Now, new() { ["name"] = "copper" });
            context.Letters.Write(context.Player.Id, "mail_scout_reward", Gift.Nothing, context.Now);
            return 0;
        });
        List<Letter> letters = client.Ask(static context => context.Letters.Of(context.Player.Id, context.Now));
        Assert.Equal(["mail_scout_reward", "mail_pvp_season_reward"], letters.Select(static letter => letter.ReferenceId));
        Gift gift = letters[1].Gift;
        Assert.Equal((500, 20, 5, 1, 1), (gift.Gold, gift.Crystals, gift.Materials.Values.Single(), gift.Equipment.Count, gift.Avatars.Count));
        Assert.Equal(2, (int)(await client.Act("MAIL.COUNT"))["unread"]!);

        server.Clock.Advance(TimeSpan.FromDays(8));
        Assert.Equal(["mail_pvp_season_reward"], client.Ask(static context => context.Letters.Of(context.Player.Id, context.Now)).Select(static letter => letter.ReferenceId));
        server.Clock.Advance(TimeSpan.FromDays(30));
        Assert.Equal((0, 0), client.Ask(static context => context.Letters.Count(context.Player.Id, context.Now)));
    }
}
