using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

[StoredAs("tower")]
public sealed class TowerState : PlayerPart
{
    /// <summary>What was there at the given time; it comes back by itself.</summary>
    public int Energy { get; set; }
    public DateTime EnergySince { get; set; }

    /// <summary>Won ones that stand for how far the player has come, and those beside them that are still open.</summary>
    public List<string> Won { get; init; } = [];
    public List<string> Open { get; init; } = [];

    internal override void Begin(PlayerState player, DateTime now) => (Energy, EnergySince) = (GameData.Instance.Tower.MaxEnergy, now);

    /// <summary>Replies of the tower's actions carry the same under the same key.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) => profile["the_tower"] = new JsonObject
    {
        ["tower_energy"] = Energy,
        ["tower_update_energy_ts"] = Wire.Time(EnergySince),
        ["relevant_stages"] = Wire.Texts(Won),
        ["aval_stages"] = Wire.Texts(Open),
    };
}

partial class PlayerState { public TowerState Tower => Part<TowerState>(); }
