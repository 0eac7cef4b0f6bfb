using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A card that leads to a screen of the castle where heroes get stronger. It is shown only if the player can do something there now.</summary>
sealed class DefeatHint : BehaviourOn<Slate>
{
    enum Tip { Milestones, Ranks, Heroes, Equipment, Grind, Abilities }

    [FromLayout] Tip m_Tip;

    /// <summary>The name of the hero who would get stronger; null on cards that aren't about one hero.</summary>
    [FromLayout] Label? m_Who;

    /// <summary>The hero or other object with which the screen opens.</summary>
    object? m_What;

    string Screen => m_Tip switch
    {
        Tip.Milestones => GameProgressDialog.Screen,
        Tip.Grind => "Campaign",
        Tip.Ranks or Tip.Abilities => AcademyFuseDialog.Screen,
        _ => "HeroInfo",
    };

    /// <summary>The squad, beginning with the hero who fell first: the text above the cards names him, and another name on them would be confusing.</summary>
    static List<UnitInfo> Squad =>
        [.. PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).OrderByDescending(static hero => hero.GetData() == FirstLost)];

    static UnitData? FirstLost =>
        UIManager.Instance?.BattleContexts is { gameState: { hasStatistics: true, statistics.Value.FirstLost: { } first } } ? first.Hero : null;

    /// <returns>whether it is shown</returns>
    public bool ShowIfItHelps(bool hasRoom)
    {
        bool isShown = hasRoom && Navigator.Current.CanOpen(Screen) && Find();
        Home.SetActive(isShown);
        if (isShown && m_What is UnitInfo hero)
            m_Who?.Text = m_Tip == Tip.Equipment && HeroInfoView.ShownGain(hero, HeroOutfit.FindOutfit(hero).Gain) is > 0 and var gain
                ? $"{hero.GetName()}\n+{UIHelper.FormatLongNumber(gain)}" : hero.GetName();
        return isShown;
    }

    bool Find()
    {
        bool hasAcademy = PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.academy) == true;
        m_What = m_Tip switch
        {
            Tip.Milestones => PlayerProfile.Instance.FindUnclaimedGameProgressReward(),
            Tip.Ranks => hasAcademy ? Squad.Find(HeroRanks.IsReady) : null,
            // The higher a hero's rank, the more he gains from a level.
            Tip.Heroes => Squad.Where(static hero => hero.CanLevelUp()).MaxBy(static hero => (hero.GetData() == FirstLost, hero.Rank, -hero.Level)),
            Tip.Equipment => HeroOutfit.FindWorthDressing(Squad).FirstOrDefault(),
            Tip.Abilities => hasAcademy && SquadNeeds.HasLesson() ? AcademyViewType.AbilitiesFuse : null,
            _ => null,
        };
        return m_What is not null || m_Tip == Tip.Grind && (ServerTime.UtcNow - PlayerProfile.Instance.IdleGrindInfo.RecentCollectTime).TotalHours >= 1;
    }

    /// <summary>When that screen is closed, the player sees the one from which the lost battle was started.</summary>
    void OnClick() => ResultButton.ToCastle(Screen, m_What, below: UIManager.Instance?.BattleContexts?.meta.missionConfig.value switch
    {
        CampaignMissionConfig when m_Tip != Tip.Grind => "Campaign",
        TowerMissionConfig => "Tower",
        DungeonMissionConfig => EndlessDungeonsListDialog.Screen,
        PvPMissionConfig { PvpBattleType: PvpBattleType.Default } => CastleDialog.Screen,
        _ => null,
    });
}
