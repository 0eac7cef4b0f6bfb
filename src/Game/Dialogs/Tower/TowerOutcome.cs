using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Won or lost, the way leads back to the stairs: to the door that was lost, or the next one from there that he hasn't done yet. Whoever has won
/// behind his door before stays there: further up he would only meet those before whom he has fallen back.
/// </summary>
sealed class TowerOutcome : BattleOutcome
{
    protected override ResultScreen Victory(Contexts contexts) =>
        Victory(((TowerMissionConfig)contexts.meta.missionConfig.value).Data, TowerClimb.LastReward, TowerClimb.IsLastRepeated);

    public static ResultScreen Victory(TowerStageData stage, PaymentResult? reward, bool isRepeated = false)
    {
        TowerInfo tower = PlayerProfile.Instance.Tower;
        TowerStageData? open = isRepeated ? stage : tower.NextOpenStage(stage);
        // A gift, or a way to more energy, is for the stairs to offer.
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
