using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A result dialog over the field of a real fight.</summary>
abstract class ResultPreview : Preview
{
    const ulong Seed = 7;
    const float FightSeconds = 5;

    protected void Add(string name, Action<Contexts> show, float seconds = 3) => Add(name, () =>
    {
        SamplePlayer.Enter();
        BattleStart.Open(TestBattle.OfCampaign("6-1", "strong", Seed) with { IsAutoBattle = true });
        Later.Do(FightSeconds, () => show(UIManager.Instance!.BattleContexts!));
    }, FightSeconds + seconds);

    /// <summary>Turns the running fight into one in a dungeon, in its third stage.</summary>
    protected static void EnterDungeon(Contexts contexts)
    {
        SampleDungeons.Enter(attempts: 1);
        contexts.meta.ReplaceMissionConfig(new DungeonMissionConfig(DungeonMissionsDataStorage.Instance.Records.First(), 0));
        contexts.gameState.ReplaceStage(3, 8);
    }

    /// <summary>Makes it look as if all portraits had glowed for long and none was pressed.</summary>
    protected static void LeaveUltimates(Contexts contexts)
    {
        BattleControllerBehaviour.Host.IsAutoBattleOn = contexts.gameState.isAutoBattle = false;
        foreach (UnitEntity hero in contexts.meta.groups.value.PlayerLiveUnits) contexts.gameState.statistics.Value!.LogReadyUltimate(contexts, hero);
        contexts.gameState.ReplaceStageTime(contexts.gameState.stageTime.Value - 10);
        foreach (UnitEntity hero in contexts.meta.groups.value.PlayerLiveUnits.GetEntities([]))
        {
            hero.ReplaceMana(BattleConstants.MaxMana);
            foreach (AbilityEntity used in (hero.hasAbilities ? hero.abilities.List : []).Select(contexts.ability.GetEntityWithId).OfType<AbilityEntity>())
            {
                if (used.hasCooldown) used.RemoveCooldown();
                if (used.hasAbilityState) used.RemoveAbilityState();
            }
            contexts.gameState.statistics.Value!.LogUnusedUltimate(contexts, hero);
        }
    }

    protected static MissionData Mission(int number) => MissionsDataStorage.Instance.Records.First(mission => mission.GetMissionNumber() == number);
}

sealed class VictoryDialogPreview : ResultPreview
{
    /// <summary>Seconds until the new level is announced over the dialog.</summary>
    const float BeforeTheNews = 1.4f;

    protected override void Describe()
    {
        Add("usual", static contexts =>
        {
            Fight(contexts);
            Dialog<VictoryDialog>().Show(Won(12, MissionDifficulty.Normal));
        });
        Add("stars, home after the fifth", static _ => Dialog<VictoryDialog>().Show(Won(15, MissionDifficulty.Hard) with
        {
            HasStars = true, Next = null, BottomLeft = null, UpRight = ResultButton.Milestones(), BottomRight = ResultButton.HomeFirst(),
            Text = CampaignOutcome.Story(Mission(10), MissionDifficulty.Normal, isSentHome: true),
        }));
        Add("arena", static _ => Dialog<VictoryDialog>().Show(new()
        {
            Text = Localization.Format("your_league", UIHelper.SetTextColor(Localization.Get("league_gold_3"), TextColors.Yellow, withOutline: true)),
            Gain = new(24, [(MaterialsDataStorage.Instance.GetById(FixedIds.Of("laurel"))!, 1), (MaterialsDataStorage.Instance.Gold!, 150)]),
            UpLeft = ResultButton.Statistics(), BottomLeft = ResultButton.ToBase(), BottomRight = ResultButton.Arena(),
        }));
        Add("level up", static _ =>
        {
            PlayerProfile.Instance.AddExp(PlayerProfile.Instance.GetNextLevelExperienceAmount());
            Dialog<VictoryDialog>().Show(Won(12, MissionDifficulty.Normal));
        }, BeforeTheNews);
    }

    /// <summary>Gives the fighters the ids of the player's heroes. One of them has done the most damage, and one has fallen.</summary>
    static void Fight(Contexts contexts)
    {
        List<UnitEntity> fighters = contexts.meta.groups.value.PlayerLiveUnits.GetEntities([]);
        foreach ((UnitEntity fighter, UnitInfo hero) in fighters.Zip(PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default)))
            fighter.ReplacePlayerDataId(hero.m_DbId!);
        BattleStatistics statistics = contexts.gameState.statistics.Value!;
        statistics.Clear();
        statistics.StartNewStage(contexts);
        statistics.LogDamageApply(fighters[0], 1_000_000);
        fighters[1].isKilled = true;
    }

    static ResultScreen Won(int number, MissionDifficulty difficulty)
    {
        MissionData mission = Mission(number), next = mission.GetNextMissionData()!;
        return new()
        {
            Text = CampaignOutcome.Story(mission, difficulty, isSentHome: false), Experience = mission.AccountXp, Next = next, Difficulty = difficulty,
            UpLeft = ResultButton.Statistics(), BottomLeft = ResultButton.ToBase(), BottomRight = ResultButton.Next(next, difficulty),
        };
    }
}

sealed class DefeatDialogPreview : ResultPreview
{
    protected override void Describe()
    {
        Add("usual", static contexts =>
        {
            LoseOne(contexts);
            Dialog<DefeatDialog>().Show(Lost());
        }, seconds: 8);
        Add("a free place", static _ =>
        {
            PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)!.m_Squads.RemoveAt(0);
            Dialog<DefeatDialog>().Show(Lost());
        });
        Add("ultimates left unused", static contexts =>
        {
            LeaveUltimates(contexts);
            LoseOne(contexts);
            Dialog<DefeatDialog>().Show(Lost());
        }, seconds: 8);
        Add("ultimates left by a hand", static contexts =>
        {
            LeaveUltimates(contexts);
            for (int i = 0; i < 6; i++) contexts.gameState.statistics.Value!.LogPress();
            LoseOne(contexts);
            Dialog<DefeatDialog>().Show(Lost());
        }, seconds: 8);
        Add("only others could win", static contexts =>
        {
            LeaveUltimates(contexts);
            LoseOne(contexts);
            KnowWhoWins(contexts.meta.missionConfig.value);
            Dialog<DefeatDialog>().Show(Lost());
        });
        Add("the Arena", static _ => Dialog<DefeatDialog>().Show(new()
        {
            Text = Localization.Get("defeat_hint"), Gain = new(-12, []) { League = Localization.Get("league_gold_3") },
            UpLeft = ResultButton.Statistics(), BottomLeft = ResultButton.ToBase(), BottomRight = ResultButton.Arena(),
        }));
        Add("a dungeon", static contexts =>
        {
            EnterDungeon(contexts);
            Dialog<DefeatDialog>().Show(Lost() with { Text = DungeonOutcome.Balance(contexts) });
        });
        Add("a retreat from the Tower", static contexts =>
        {
            TowerStageData floor = TowerStagesDataStorage.Instance.Records.ElementAt(40);
            contexts.meta.ReplaceMissionConfig(new TowerMissionConfig(floor));
            contexts.gameState.isSurrender = true;
            Dialog<DefeatDialog>().Show(TowerOutcome.Defeat(floor));
            contexts.gameState.isSurrender = false;
        }, seconds: 8);
        Add("a siege", static _ =>
        {
            SiegeManager.Instance.GoOnWithBattle("", "", damage: 2_481_300, step: 3);
            Dialog<DefeatDialog>().Show(SiegeOutcome.Result(SampleSiege.Episode(12), 384_112));
        });
    }

    /// <summary>Lets a hero fall, in a mission that this squad loses now and then.</summary>
    static void LoseOne(Contexts contexts)
    {
        contexts.gameState.statistics.Value!.LogFallen(contexts.meta.groups.value.PlayerLiveUnits.GetEntities([])[0],
            contexts.meta.groups.value.EnemyLiveUnits.GetEntities([])[0]);
        contexts.meta.ReplaceMissionConfig(new CampaignMissionConfig(Mission(28), MissionDifficulty.Normal));
    }

    /// <summary>Stores results and advice as if simulated fights had found them. It is the longest advice there is.</summary>
    static void KnowWhoWins(IMissionConfig mission)
    {
        PlayerArmyInfo army = PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)!;
        Trial trial = FightMemory.Instance.TrialOf(mission, army.m_Squads);
        while (!trial.IsKnown) trial.Add(new(IsVictory: false, IsLate: false, Fallen: army.m_Squads.Count, FirstFallen: null));
        IEnumerable<UnitInfo> others = PlayerProfile.Instance.PlayerHeroes.Values.Where(hero => !army.HasUnit(hero));
        Swap[] swaps = [.. army.m_Squads.Take(3).Zip(others, static (one, other) => new Swap(one.m_Hero, other))];
        FightMemory.Instance.KeepAdvice(mission, army.m_Squads, new(null, swaps));
    }

    static ResultScreen Lost() => new()
    {
        Text = Mission(12).GetNameLocalised(MissionDifficulty.Normal),
        UpLeft = ResultButton.Statistics(), BottomLeft = ResultButton.ToBase(), BottomRight = ResultButton.Retry(),
    };
}

sealed class CombatSettingsDialogPreview : ResultPreview
{
    protected override void Describe()
    {
        Add("the campaign", static _ => Dialog<CombatSettingsDialog>().Show(), 1);
        Add("a dungeon", static contexts =>
        {
            EnterDungeon(contexts);
            Dialog<CombatSettingsDialog>().Show();
        }, 1);
        Add("the Tower", static contexts =>
        {
            contexts.meta.ReplaceMissionConfig(new TowerMissionConfig(TowerStagesDataStorage.Instance.Records.First()));
            Dialog<CombatSettingsDialog>().Show();
        }, 1);
    }
}

sealed class StatisticsDialogPreview : ResultPreview
{
    protected override void Describe() => Add("usual", static contexts => Dialog<StatisticsDialog>().Show(contexts), 1);
}

sealed class BattleTimeoutErrorDialogPreview : ResultPreview
{
    protected override void Describe() => Add("usual", static _ => Dialog<BattleTimeoutErrorDialog>().Show(), 1);
}
