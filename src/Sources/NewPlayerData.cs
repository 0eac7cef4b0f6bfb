using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>What an account begins with. Only servers need it, so it isn't in the balance document.</summary>
public sealed record NewPlayerData(int Gold, int Crystals, int HeroSlots, NewPlayerHero[] Heroes, (string Material, int Amount)[] Materials)
{
    public static NewPlayerData Read()
    {
        JsonObject start = SourceFile.Read("new_player");
        JsonObject armies = SourceFile.Read("armies");
        FixedIds.Apply(start);
        FixedIds.Apply(armies);
        JsonArray army = armies[(string)start["army"]!] as JsonArray
            ?? throw new BalanceSourceException("balance/new_player.json", $"there is no army '{start["army"]}'");
        return new NewPlayerData((int)start["gold"]!, (int)start["crystals"]!, (int)start["hero_slots"]!,
            [.. army.Select(static hero =>
                new NewPlayerHero((string)hero!["reference_id"]!, (int)hero["level"]!, (int)hero["rank"]!, (int)hero["fieldCellIndex"]!))],
            [.. start.Part("materials").Select(static material => (material.Key, (int)material.Value!))]);
    }
}

public sealed record NewPlayerHero(string Unit, int Level, int Rank, int Place);
