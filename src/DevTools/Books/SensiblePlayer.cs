using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>
/// Somebody who knows what he does: takes what waits, dresses and raises his best squad, buys what it lacks, and fights until he is beaten.
/// His battles are real ones, by the rules of the game, only that nobody watches.
/// </summary>
/// <param name="cares">for his squad; otherwise his heroes fight as they have come</param>
sealed class SensiblePlayer(int seed, bool cares = true)
{
    const int Tries = 2, Rehearsals = 20;
    static readonly string[] s_Errands = ["CollectLoot", "CollectGift", "ClaimQuest", "ClaimMilestone", "ClaimAllLetters", "OpenChest", "TakeGift", "CollectCrystals", "DeepenMine", "CallHero", "SellOre", "GetHammer", "BreakSlab"];

    readonly Random m_Dice = new(seed);
    readonly HeroCare m_Care = new(Session.Current.Settle);
    readonly Purchases m_Purchases = new(Session.Current.Settle);
    readonly Dictionary<string, Move> m_Moves = Moves.All.SelectMany(static feature => feature.Each()).ToDictionary(static move => move.Name);
    readonly List<Arrival> m_Road = [];

    public int Fights { get; private set; }
    public int Victories { get; private set; }

    static PlayerProfile Player => PlayerProfile.Instance;
    static PlayerArmyInfo Army => Player.GetArmy(PlayerArmyType.Default)!;

    /// <param name="day">since he began</param>
    public void Visit(double day)
    {
        bool isBetter = true;
        // What a victory brings makes him stronger, and he tries again.
        while (isBetter)
        {
            foreach (string errand in s_Errands) Repeat(errand);
            for (BaseBuildingType building = BaseBuildingType.castle; building < BaseBuildingType.expedition; building++) Player.TryRepairBuilding(building);
            Session.Current.Settle();
            m_Purchases.BreakStones();
            if (cares)
                do m_Care.Visit();
                while (m_Purchases.TryBuy());
            else m_Care.ChooseArmy();
            isBetter = false;
            for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++) isBetter |= Fight(difficulty, day);
        }
    }

    void Repeat(string move, int most = 30)
    {
        for (int i = 0; i < most && m_Moves[move].Try(m_Dice); i++) Session.Current.Settle();
    }

    bool Fight(MissionDifficulty difficulty, double day)
    {
        MissionData? mission = Player.GetFirstUncompletedMissionData(difficulty);
        if (!Player.IsMissionAvailable(mission, difficulty) || Army.CountUnits() == 0) return false;
        if (difficulty == MissionDifficulty.Normal && m_Road.Count < mission!.GetMissionNumber()) Arrive(mission, day);
        for (int i = 0; i < Tries; i++)
        {
            Fights++;
            if (!Wins(mission!, difficulty)) continue;
            Victories++;
            CampaignBattles.Start(mission!, difficulty, CampaignBattles.UnitsCheck(Army));
            Session.Current.Wait(done => CampaignBattles.Win(mission!, difficulty, mission!.GetStagesAmount(difficulty), _ => done()));
            return true;
        }
        return false;
    }

    bool Wins(MissionData mission, MissionDifficulty difficulty)
    {
        using HeadlessBattle battle = new(new CampaignMissionConfig(mission, difficulty), Army.m_Squads, (ulong)m_Dice.Next(), 1f / 30);
        battle.Run();
        return battle.IsVictory;
    }

    void Arrive(MissionData mission, double day) => m_Road.Add(new Arrival(day, HeroCare.Heroes().Average(static hero => hero.Level), HeroCare.Heroes().Sum(static hero => hero.m_Equipment.Count),
        Enumerable.Range(0, Rehearsals).Count(_ => Wins(mission, MissionDifficulty.Normal)) * 100 / Rehearsals));

    /// <summary>How far he has come, in a line.</summary>
    public string Tell()
    {
        string missions = string.Join(" ", Enumerable.Range(0, (int)MissionDifficulty.Count).Select(static difficulty =>
            $"{(Player.IsCampaignDifficultyOpened((MissionDifficulty)difficulty) ? Player.GetFirstUncompletedMissionData((MissionDifficulty)difficulty)?.GetMissionNumber() - 1 ?? MissionsDataStorage.Instance.Records.Max(static mission => mission.GetMissionNumber()) : 0),4}"));
        UnitInfo[] heroes = HeroCare.Heroes();
        return $"{missions}  {Player.Level,5} {heroes.Average(static hero => hero.Level),6:0.0} {heroes.Average(static hero => hero.Rank),5:0.0} {UIHelper.FormatLongNumber((long)Army.GetPower()),9}"
            + $" {Player.PlayerHeroes.Count,6} {UIHelper.FormatLongNumber(Player.Gold),9} {Player.Gems,6} {HeroTraining.Dust,6} {Fights,6} {Victories,5}";
    }

    /// <summary>When he came to each mission of the story, and how likely he was to win it then.</summary>
    public IEnumerable<string> TellRoad()
    {
        for (int i = 0; i < m_Road.Count; i++)
            yield return $"{i + 1,7} {m_Road[i].Day,5:0.0} {m_Road[i].Level,6:0.0} {m_Road[i].Items,5} {m_Road[i].Odds,4} %";
    }

    sealed record Arrival(double Day, double Level, int Items, int Odds);
}
