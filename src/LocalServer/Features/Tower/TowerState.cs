using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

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

    /// <summary>When the player's season began for him.</summary>
    public DateTime Season { get; set; } = DateTime.UnixEpoch;

    internal override void Begin(PlayerState player, DateTime now) => BeginSeason(now);

    /// <summary>Replies of the tower's actions carry the same under the same key.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        Refresh(now);
        profile["the_tower"] = new JsonObject
        {
            ["tower_energy"] = Energy,
            ["tower_update_energy_ts"] = Wire.Time(EnergySince),
            ["relevant_stages"] = Wire.Texts(Won),
            ["aval_stages"] = Wire.Texts(Open),
        };
    }

    /// <summary>A new season begins at the bottom, with all energy. The client reckons the same.</summary>
    public void Refresh(DateTime now)
    {
        if (Helper.ParseGameTimer(GameData.Instance.Tower.ResetTimerId!, Season) <= now) BeginSeason(now);
    }

    void BeginSeason(DateTime now)
    {
        (Season, Energy, EnergySince) = (now, GameData.Instance.Tower.MaxEnergy, now);
        Won.Clear();
        Open.Clear();
    }
}

partial class PlayerState { public TowerState Tower => Part<TowerState>(); }
