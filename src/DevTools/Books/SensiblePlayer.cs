using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>
/// Somebody who knows what he does: takes what waits, dresses and raises his best squad, and fights until he is beaten. His battles are
/// real ones, by the rules of the game, only that nobody watches.
/// </summary>
sealed class SensiblePlayer(int seed)
{
    const int Tries = 2;
    static readonly string[] s_Errands = ["CollectLoot", "CollectGift", "ClaimQuest", "OpenChest", "TakeGift", "CollectCrystals", "DeepenMine", "BreakStones", "CallHero", "SellOre", "GetHammer", "BreakSlab"];

    readonly Random m_Dice = new(seed);
    readonly HeroCare m_Care = new(Session.Current.Settle);
    readonly Dictionary<string, Move> m_Moves = Moves.All.SelectMany(static feature => feature.Each()).ToDictionary(static move => move.Name);

    public int Fights { get; private set; }
    public int Victories { get; private set; }

    static PlayerProfile Player => PlayerProfile.Instance;
    static PlayerArmyInfo Army => Player.GetArmy(PlayerArmyType.Default)!;

    public void Visit()
    {
        bool isBetter = true;
        // What a victory brings makes him stronger, and he tries again.
        while (isBetter)
        {
            foreach (string errand in s_Errands) Repeat(errand);
            for (BaseBuildingType building = BaseBuildingType.castle; building < BaseBuildingType.expedition; building++) Player.TryRepairBuilding(building);
            Session.Current.Settle();
            m_Care.Visit();
            Repeat("Learn", most: 3);
            Repeat("Enhance", most: 3);
            Session.Current.Settle();
            isBetter = false;
            for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
                while (Fight(difficulty)) isBetter = true;
        }
    }

    void Repeat(string move, int most = 30)
    {
        for (int i = 0; i < most && m_Moves[move].Try(m_Dice); i++) Session.Current.Settle();
    }

    bool Fight(MissionDifficulty difficulty)
    {
        MissionData? mission = Player.GetFirstUncompletedMissionData(difficulty);
        if (!Player.IsMissionAvailable(mission, difficulty) || Army.CountUnits() == 0) return false;
        for (int i = 0; i < Tries; i++)
        {
            using HeadlessBattle battle = new(new CampaignMissionConfig(mission!, difficulty), Army.m_Squads, (ulong)m_Dice.Next(), 1f / 30);
            battle.Run();
            Fights++;
            if (!battle.IsVictory) continue;
            Victories++;
            CampaignBattles.Start(mission!, difficulty, CampaignBattles.UnitsCheck(Army));
            Session.Current.Wait(done => CampaignBattles.Win(mission!, difficulty, mission!.GetStagesAmount(difficulty), _ => done()));
            return true;
        }
        return false;
    }

    /// <summary>How far he has come, in a line.</summary>
    public string Tell()
    {
        string missions = string.Join(" ", Enumerable.Range(0, (int)MissionDifficulty.Count).Select(static difficulty =>
            $"{(Player.IsCampaignDifficultyOpened((MissionDifficulty)difficulty) ? Player.GetFirstUncompletedMissionData((MissionDifficulty)difficulty)?.GetMissionNumber() - 1 ?? MissionsDataStorage.Instance.Records.Max(static mission => mission.GetMissionNumber()) : 0),4}"));
        UnitInfo[] heroes = HeroCare.Heroes();
        return $"{missions}  {Player.Level,5} {heroes.Average(static hero => hero.Level),6:0.0} {heroes.Average(static hero => hero.Rank),5:0.0} {UIHelper.FormatLongNumber((long)Army.GetPower()),9}"
            + $" {Player.PlayerHeroes.Count,6} {UIHelper.FormatLongNumber(Player.Gold),9} {Player.Gems,6} {HeroTraining.Dust,6} {Fights,6} {Victories,5}";
    }
}
