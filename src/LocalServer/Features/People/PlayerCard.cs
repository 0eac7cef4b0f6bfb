using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What others see of a player and of the defending squad.</summary>
static class PlayerCard
{
    public static JsonObject Of(ActionContext context, PlayerState player)
    {
        bool isNeighbour = context.World.Neighbours.Ids.Contains(player.Id);
        // A player who has never changed the defence has only the first two heroes there. So friends fight the attacking squad instead.
        List<SquadState> squads = player.Armies.Armies[isNeighbour || player.Arena.HasDefence ? ArmiesState.Defence : ArmiesState.Attack];
        HashSet<string> heroes = [.. squads.Select(static squad => squad.HeroId)];
        return new JsonObject
        {
            ["id"] = player.Id,
            ["is_neighbour"] = isNeighbour,
            ["player_name"] = player.Account.Name,
            ["avatar_id"] = player.Account.AvatarId,
            ["support_id"] = player.SupportId,
            ["level"] = player.Account.Level,
            ["guild_name"] = context.GuildName(player.Membership.GuildId),
            ["pvp_rank"] = player.Arena.Rating ?? -1,
            ["units"] = Wire.List(player.Heroes.Owned.Values.Where(hero => heroes.Contains(hero.Id)), static hero => hero.Tell()),
            ["equipments"] = Wire.List(player.Items.Equipment.Values.Where(item => item.HeroId is { } wearer && heroes.Contains(wearer)),
                static item => item.Tell()),
            ["army"] = new JsonObject
            {
                ["units"] = Wire.List(squads, static squad => new JsonObject { ["hero_id"] = squad.HeroId, ["squad_index"] = squad.Index })
            },
        };
    }

    [Answers("PROFILE.CARD")]
    public static JsonObject Show(ActionContext context)
    {
        _ = context.World.Neighbours;
        string? id = context.Payload.TextOrNone("user_id");
        if (id is null && int.TryParse(context.Payload.Text("support_id"), NumberStyles.None, CultureInfo.InvariantCulture, out int number))
            id = context.Database.Scalar("select id from players where support = $1", number) as string;
        return Of(context, id is null ? throw RefusedException.NotUnderstood("there is no such player") : context.Other(id));
    }
}
