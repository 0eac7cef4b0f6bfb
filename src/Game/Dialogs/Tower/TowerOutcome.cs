using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// After a battle the player gets back to the Tower: after a defeat to the same door, after a victory to the next one that is still to
/// be won. After a repeated victory it is the same door again: the player came back to it because the enemies further up are too strong.
/// </summary>
sealed class TowerOutcome : BattleOutcome
{
    protected override ResultScreen Victory(Contexts contexts) =>
        Victory(((TowerMissionConfig)contexts.meta.missionConfig.value).Data, TowerClimb.LastReward, TowerClimb.IsLastRepeated);

    public static ResultScreen Victory(TowerStageData stage, PaymentResult? reward, bool isRepeated = false)
    {
        TowerInfo tower = PlayerProfile.Instance.Tower;
        TowerStageData? open = isRepeated ? stage : tower.NextOpenStage(stage);
        // A gift, or more energy, is offered only in the Tower itself.
        TowerStageData? next = open?.IsBonusStage() == false && open.EnergyCost <= tower.GetEnergyAmount() ? open : null;
        ResultButton toTower = ToTower(open ?? stage);
        return new()
        {
            Text = TowerDialog.NameOf(stage),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = next is null ? null : toTower,
            BottomRight = next is null ? toTower : ResultButton.Next(new TowerMissionConfig(next), isRepeated ? "btn_retry" : "btn_next_floor"),
            Reward = reward,
        };
    }

    protected override ResultScreen Defeat(Contexts contexts) => Defeat(((TowerMissionConfig)contexts.meta.missionConfig.value).Data);

    public static ResultScreen Defeat(TowerStageData stage) => new()
    {
        Text = Localization.Get("defeat_hint"),
        UpLeft = ResultButton.Statistics(),
        BottomLeft = ToTower(stage),
        BottomRight = ResultButton.Retry(),
    };

    static ResultButton ToTower(TowerStageData stage) => ResultButton.ToBase("Tower", "btn_tower", stage);
}
