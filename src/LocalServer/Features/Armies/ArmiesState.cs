using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The army that attacks and the one that defends.</summary>
[StoredAs("armies")]
public sealed class ArmiesState : PlayerPart
{
    /// <summary>The indexes of both armies in the list.</summary>
    public const int Attack = 0, Defence = 1;

    public List<SquadState>[] Armies { get; init; } = [[], []];

    internal override void Begin(PlayerState player, DateTime now)
    {
        foreach (HeroState hero in player.Heroes.Owned.Values)
            if (Array.Find(NewPlayer.Start.Heroes, start => start.Unit == hero.UnitId) is { } start)
                foreach (List<SquadState> army in Armies) army.Add(new SquadState(hero.Id, start.Place));
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["armies"] = Wire.List(Armies.Index(), static army => new JsonObject
        {
            ["armyId"] = army.Index,
            ["units"] = Wire.List(army.Item, static squad => new JsonObject { ["hero_id"] = squad.HeroId, ["squad_index"] = squad.Index }),
        });
        profile["has_defence"] = player.Arena.HasDefence;
    }
}

public sealed record SquadState(string HeroId, int Index);

partial class PlayerState { public ArmiesState Armies => Part<ArmiesState>(); }
