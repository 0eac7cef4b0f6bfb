namespace Tyrmoria.DevTools;

/// <summary>Fights in the dungeons with a random outcome: won, lost on some stage, or interrupted and given up.</summary>
sealed class DungeonMoves : Moves
{
    static DungeonsManager Dungeons => DungeonsManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;

    public override void Load()
    {
        if (Player.Base.IsBuildingRepaired(BaseBuildingType.dungeons)) GameRequest.DungeonsGetInfo(Dungeons.Init);
    }

    public override IEnumerable<object> Books => [Dungeons];

    public override void CatchUp()
    {
        if (Dungeons.IsInited) Dungeons.TryRefreshDungeons();
    }

    static DungeonInfo[] Those(bool isOpen) => !Dungeons.IsInited ? []
        : [.. DungeonsDataStorage.Instance.Records.Select(static dungeon => Dungeons.GetDungeonById(dungeon.Id)!)
            .Where(dungeon => dungeon.IsAvailable() == isOpen)];

    public bool FightInDungeon(Random dice)
    {
        DungeonInfo[] open = Those(isOpen: true);
        if (open.Length == 0 || Dungeons.GetAvailableAttempts() <= 0 || Player.GetArmy(PlayerArmyType.Default) is not { } army) return false;
        army.Save();
        DungeonInfo dungeon = open[dice.Next(open.Length)];
        DungeonMissionData level = dungeon.Data!.Levels.Last(level => dungeon.IsDungeonStageAvailable(level.LevelNumber));
        int stages = level.GetStagesAmount(), cleared = dice.Next(-1, stages * 2);
        Session.Current.Wait(done => DungeonKind.Begin(level, CampaignBattles.UnitsCheck(army), () =>
        {
            if (cleared >= 0) DungeonKind.Finish(level, Math.Min(cleared, stages), isVictory: cleared >= stages, _ => done());
            else
            {
                DungeonKind.GiveUp(Dungeons.m_ActiveBattleToken, level.Id, 0, done);
                Dungeons.m_ActiveBattleToken = "";
            }
        }, static _ => false));
        return true;
    }

    [Often(2)]
    public bool BuyDungeonAttempt(Random dice) => Dungeons.IsInited && Dungeons.BuyAttempt();

    [Often(2)]
    public bool UnlockDungeon(Random dice)
    {
        DungeonInfo[] closed = Those(isOpen: false);
        if (closed.Length == 0 || !Player.TrySpendGems(GameData.Instance.Dungeons.UnlockDungeonPrice)) return false;
        Dungeons.UnlockDungeon(closed[dice.Next(closed.Length)]);
        return true;
    }

    public override IEnumerable<string> Tell() => Those(isOpen: true).Concat(Those(isOpen: false))
        .Select(static dungeon => $"{Localization.Get(dungeon.Data!.Name ?? ""),-20} "
            + $"{dungeon.Data.Levels.Count(level => dungeon.IsDungeonStageAvailable(level.LevelNumber + 1))} of {dungeon.Data.Levels.Length} depths");
}
