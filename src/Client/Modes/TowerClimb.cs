using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>What the player does in the Tower, and how the server is told. Rewards are booked when the reply arrives, whichever screen shows them.</summary>
public static class TowerClimb
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static TowerInfo Tower => Player.Tower;

    /// <summary>The reward of the last victory, for the screens that show it.</summary>
    public static PaymentResult? LastReward { get; private set; }

    /// <summary>The last victory was behind a door where the player had won before.</summary>
    public static bool IsLastRepeated { get; private set; }

    /// <summary>The next floor, if the player can fight there now with the present squad and energy; otherwise null.</summary>
    public static TowerStageData? NextFight
    {
        get
        {
            TowerStageData? floor = TowerStagesDataStorage.Instance.Records
                .FirstOrDefault(static stage => stage.Order == Tower.MaximumCompletedTowerOrder + 1 && !stage.IsBonusStage());
            return floor is not null && Player.Level >= GameData.Instance.Tower.AvailableFromLevel && Tower.GetEnergyAmount() >= floor.EnergyCost
                && Player.GetArmy(PlayerArmyType.Default)?.IsArmyMatchTowerStageConditions(floor) == true ? floor : null;
        }
    }

    public static void Start(TowerMissionConfig mission, JsonObject? unitsCheck, Action started, OnError failed)
    {
        // The season may have ended while the squad was arranged; then this is the first floor of the next season.
        Tower.TryResetTowerSeason();
        GameRequest.TowerMissionStart(mission.Data.Id, unitsCheck, reply =>
        {
            Tower.SyncEnergy(reply);
            mission.Token = reply.Get<string>("token");
            started();
        }, failed);
    }

    public static void Win(TowerMissionConfig mission, OnReply done) => GameRequest.TowerMissionEnd(mission.Token ?? "", reply =>
    {
        IsLastRepeated = Tower.IsTowerStageCompleted(mission.Data);
        LastReward = Book(mission.Data, reply);
        done(reply);
    });

    /// <summary>The energy comes back with the reply. A refusal is ignored.</summary>
    public static void Lose(TowerMissionConfig mission) => GameRequest.TowerMissionLost(mission.Token ?? "", static reply =>
    {
        if (reply.ContainsKey("the_tower")) Tower.SyncEnergy(reply);
    }, static error => error is ServerError);

    /// <summary>Behind some doors there is a gift instead of enemies. The floor counts as done only when the server says so.</summary>
    /// <param name="refused">called with the reason; the energy is corrected by then</param>
    public static void TakeGift(TowerStageData stage, Action<PaymentResult?> taken, Action<Refusal> refused) =>
        GameRequest.TowerMissionGetBonus(stage.Id, reply =>
        {
            Tower.SyncEnergy(reply);
            taken(Book(stage, reply));
        }, error =>
        {
            if (error.m_ServerErrorCode is not (ErrorCode.NoEnergyForGift or ErrorCode.GiftOfPastSeason)) return false;
            if (error.m_ServerErrorCode == ErrorCode.NoEnergyForGift) Tower.SyncEnergy(error.m_RequestResponse!);
            refused(error.m_ServerErrorCode == ErrorCode.NoEnergyForGift ? Refusal.NoEnergy : Refusal.SeasonOver);
            return true;
        });

    public enum Refusal { NoEnergy, SeasonOver }

    /// <summary>False when there aren't enough crystals; then the player is led to the shop.</summary>
    /// <param name="bought">not called when the energy was full already; then the crystals are returned</param>
    public static bool TryBuyEnergy(Action bought, Action full)
    {
        int price = GameData.Instance.Tower.BuyEnergyCost;
        if (!Player.TrySpendGems(price, redirectToShopOnFail: true)) return false;
        GameRequest.TowerBuyEnergy(reply =>
        {
            Tower.SyncEnergy(reply);
            bought();
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.TowerEnergyFull) return false;
            Tower.SyncEnergy(error.m_RequestResponse!);
            Player.AddGems(price);
            full();
            return true;
        });
        return true;
    }

    static PaymentResult? Book(TowerStageData stage, JsonObject reply)
    {
        PaymentResult? reward = reply.Get<JsonObject>("reward") is { } told ? Helper.ParsePaymentResponse(told) : null;
        if (reward is not null) Helper.AddPaymentResultToProfile(reward);
        Tower.CompleteTowerStage(stage);
        return reward;
    }
}
