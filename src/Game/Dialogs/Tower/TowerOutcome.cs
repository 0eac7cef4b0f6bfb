using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Won or lost, the way leads back to the stairs.</summary>
sealed class TowerOutcome : BattleOutcome
{
    protected override ResultScreen Victory(Contexts contexts) => Victory(((TowerMissionConfig)contexts.meta.missionConfig.value).Data, TowerClimb.LastReward);

    public static ResultScreen Victory(TowerStageData stage, PaymentResult? reward)
    {
        TowerStageData? next = Next(stage);
        return new()
        {
            Text = TowerDialog.NameOf(stage),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = next is null ? null : ToTower(),
            BottomRight = next is null ? ToTower() : ResultButton.Next(new TowerMissionConfig(next), "btn_next_floor"),
            Reward = reward,
        };
    }

    /// <summary>
    /// The next fight further up that he hasn't won yet: a door that he had left behind leads past those that he has. None when the stairs have more to
    /// offer: a gift that lies here, or a way to more energy.
    /// </summary>
    static TowerStageData? Next(TowerStageData stage)
    {
        TowerInfo tower = PlayerProfile.Instance.Tower;
        IEnumerable<TowerStageData> stages = TowerStagesDataStorage.Instance.Records;
        if (stages.Any(gift => gift.Order == stage.Order && gift.IsBonusStage() && !tower.IsTowerStageCompleted(gift))) return null;
        return stages.Where(next => next.Order > stage.Order && !next.IsBonusStage() && tower.IsTowerStageAvailable(next) && !tower.IsTowerStageCompleted(next))
            .MinBy(static next => next.Order) is { } above && above.EnergyCost <= tower.GetEnergyAmount() ? above : null;
    }

    protected override ResultScreen Defeat(Contexts contexts) => Defeat(((TowerMissionConfig)contexts.meta.missionConfig.value).Data);

    public static ResultScreen Defeat(TowerStageData stage) => new()
    {
        Text = Localization.Get("defeat_hint"),
        UpLeft = ResultButton.Statistics(),
        BottomLeft = ToTower(stage),
        BottomRight = ResultButton.Retry(),
    };

    static ResultButton ToTower(TowerStageData? stage = null) => ResultButton.ToBase("Tower", "btn_tower", stage);
}
