using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>The Tower, as high as the random outcomes lead in this season.</summary>
sealed class TowerMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    [Often(4)]
    public bool ClimbTower(Random dice)
    {
        Player.Tower.TryResetTowerSeason();
        TowerStageData[] open = [.. TowerStagesDataStorage.Instance.Records
            .Where(static stage => Player.Tower.IsTowerStageAvailable(stage) && !(stage.IsBonusStage() && Player.Tower.IsTowerStageCompleted(stage)))];
        if (Player.Level < GameData.Instance.Tower.AvailableFromLevel || Player.GetArmy(PlayerArmyType.Default) is not { } army) return false;
        // Mostly upwards; sometimes a floor is fought again.
        TowerStageData stage = dice.Next(4) == 0 ? open[dice.Next(open.Length)] : open[^1];
        if (Player.Tower.GetEnergyAmount() < stage.EnergyCost) return false;
        if (stage.IsBonusStage())
        {
            Session.Current.Wait(done => TowerClimb.TakeGift(stage, _ => done(), _ => done()));
            return true;
        }
        if (!army.IsArmyMatchTowerStageConditions(stage)) return false;
        army.Save();
        TowerMissionConfig mission = new(stage);
        bool isWon = dice.Next(4) > 0;
        Session.Current.Wait(done => TowerClimb.Start(mission, CampaignBattles.UnitsCheck(army), () =>
        {
            if (isWon)
            {
                TowerClimb.Win(mission, _ => done());
                return;
            }
            TowerClimb.Lose(mission);
            done();
        }, static _ => false));
        return true;
    }

    [Often(1)]
    public bool BuyTowerEnergy(Random dice)
    {
        if (Player.Tower.IsMaxTowerEnergy() || !Player.EnoughGems(GameData.Instance.Tower.BuyEnergyCost)) return false;
        Session.Current.Wait(static done => TowerClimb.TryBuyEnergy(done, done));
        return true;
    }

    public override IEnumerable<string> Tell()
    {
        yield return $"tower     floor {Player.Tower.MaximumCompletedTowerOrder + 1} of {TowerStagesDataStorage.Instance.MaxStageOrder + 1}, "
            + $"{Player.Tower.GetEnergyAmount()} energy";
    }
}
