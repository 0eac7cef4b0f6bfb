using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("castle")]
public sealed class CastleState : PlayerPart
{
    static readonly string[] s_Buildings = ["castle", "mage_tower", "market", "academy", "dungeons", "mine", "ratings", "portal", "tent"];

    public HashSet<string> Repaired { get; init; } = [];

    /// <summary>The tent counts as repaired from the beginning.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) =>
        profile["base"] = new JsonObject(s_Buildings.Select(name => KeyValuePair.Create<string, JsonNode?>(name, name == "tent" || Repaired.Contains(name))));
}

partial class PlayerState { public CastleState Castle => Part<CastleState>(); }
