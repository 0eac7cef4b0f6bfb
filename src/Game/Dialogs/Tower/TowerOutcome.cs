using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Won or lost, the way leads back to the stairs.</summary>
sealed class TowerOutcome : BattleOutcome
{
    public override string PriceOfRetreat(Contexts contexts) => Localization.Format("retreat_tower", ((TowerMissionConfig)contexts.meta.missionConfig.value).Data.EnergyCost);

    protected override ResultScreen Victory(Contexts contexts) => new()
    {
        Text = TowerDialog.NameOf(((TowerMissionConfig)contexts.meta.missionConfig.value).Data),
        BottomLeft = ResultButton.Statistics(),
        BottomRight = ToTower(),
        Reward = TowerClimb.LastReward,
    };

    protected override ResultScreen Defeat(Contexts contexts) => new() { Text = Localization.Get("defeat_hint"), BottomLeft = ResultButton.Statistics(), BottomRight = ToTower() };

    static ResultButton ToTower() => ResultButton.ToBase("Tower", "btn_tower");
}
