using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("tower")]
public sealed class TowerState : PlayerPart
{
    /// <summary>The energy at the full hour <see cref="EnergySince"/>. With each later hour more comes by itself.</summary>
    public int Energy { get; set; }
    public DateTime EnergySince { get; set; }

    /// <summary>The stages that were won and say how far the player has come, and those beside them that are still open.</summary>
    public List<string> Won { get; init; } = [];
    public List<string> Open { get; init; } = [];

    /// <summary>When the present season began for the player.</summary>
    public DateTime Season { get; set; } = DateTime.UnixEpoch;

    /// <summary>The fight that the player is in; only its end can bring a reward.</summary>
    public TowerFight? Fight { get; set; }

    static TowerData Rules => GameData.Instance.Tower;

    internal override void Begin(PlayerState player, DateTime now) => BeginSeason(now, FormulaHelper.FullHour(now));

    internal override void BeginAnew(ActionContext context) => TowerActions.GiveBack(context);

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        Refresh(now);
        profile["the_tower"] = Tell();
    }

    /// <summary>The state of the Tower, as the profile and the replies of the Tower's actions contain it.</summary>
    public JsonObject Tell() => new()
    {
        ["tower_energy"] = Energy,
        ["tower_update_energy_ts"] = Wire.Time(EnergySince),
        ["relevant_stages"] = Wire.Texts(Won),
        ["aval_stages"] = Wire.Texts(Open),
    };

    /// <summary>A new season begins at the bottom, with all energy. The client computes the same.</summary>
    public void Refresh(DateTime now)
    {
        DateTime begun = Helper.ParseGameTimer(Rules.ResetTimerId!, Season);
        if (begun <= now) BeginSeason(now, begun);
    }

    /// <summary>The highest floor of this season, counted from 0; -1 for none.</summary>
    internal int Top => Won.Max(static id => TowerStagesDataStorage.Instance.GetById(id)?.Order) ?? -1;
    public bool IsReached(TowerStageData stage) => stage.IsReached(Top);
    public bool IsCompleted(TowerStageData stage) => stage.IsCompleted(Top, Open);

    public void Complete(TowerStageData stage)
    {
        int top = Top;
        if (stage.Complete(top, Open) == top) return;
        Won.Clear();
        Won.Add(stage.Id);
    }

    public int EnergyAt(DateTime now) => Energy + FormulaHelper.CalculateTowerEnergy(Energy, now - EnergySince, Rules);

    /// <param name="amount">negative when energy is spent</param>
    public void ChangeEnergy(int amount, DateTime now) => (Energy, EnergySince) = (EnergyAt(now) + amount, FormulaHelper.FullHour(now));

    /// <param name="begun">when the season began: the energy counts from there, because client and server notice it later, and not at the same moment</param>
    void BeginSeason(DateTime now, DateTime begun)
    {
        (Season, Energy, EnergySince) = (now, Rules.MaxEnergy, begun);
        Won.Clear();
        Open.Clear();
    }
}

/// <param name="Energy">the energy before the fight was paid; it may be more than the maximum when the player has bought some</param>
public sealed record TowerFight(string Token, string StageId, int Energy);

partial class PlayerState { public TowerState Tower => Part<TowerState>(); }
