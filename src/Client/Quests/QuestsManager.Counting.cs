namespace Tyrmoria.Client;

/// <summary>Counts what the player does, step by step.</summary>
public sealed partial class QuestsManager
{
    int IQuestBook.AccountLevel => PlayerProfile.Instance.Level;
    public bool IsMissionWon(string? missionId) => PlayerProfile.Instance.IsMissionCompleted(missionId, MissionDifficulty.Normal);
    bool IQuestBook.IsNewToday(QuestData quest) => SystemOf(quest).Find(quest)?.IsNewToday == true;
    int IQuestBook.GetSteps(QuestData quest, QuestVariantData variant) => Info(quest, variant)?.StepsDone ?? 0;
    bool IQuestBook.IsClaimed(QuestData quest, QuestVariantData variant) => Info(quest, variant)?.IsRewarded ?? false;
    void IQuestBook.SetClaimed(QuestData quest, QuestVariantData variant) => Info(quest, variant)?.Finish();
    void IQuestBook.Restart(QuestData quest) => SystemOf(quest).Find(quest)?.Refresh();

    void IQuestBook.SetSteps(QuestData quest, QuestVariantData variant, int steps)
    {
        if (SystemOf(quest).Find(quest) is not { } info) return;
        info.Of(variant).SetStepsDone(steps);
        OnProgressUpdated.RaiseSafely(info);
        if (info.Of(variant).IsCompleted()) OnQuestRewardNotification.RaiseSafely();
    }

    QuestVariantInfo? Info(QuestData quest, QuestVariantData variant) => SystemOf(quest).Find(quest)?.Of(variant);

    /// <summary>Each feature reports here what the player has done, by the same deeds as on the server.</summary>
    public void Count(Deed deed)
    {
        EventsManager.Instance.UpdateFieldOfDreamsQuest(deed.HammerQuest.Kind, deed.HammerQuest.Value);
        if (!m_IsInited) return;
        TryRefreshTimers();
        m_HasCounted = true;
        QuestCounting.Count(this, deed);
    }

    void ListenToDeeds()
    {
        UnitInfo.OnLevelChanged += hero => Count(Deed.HeroLevelUp(hero.Level, hero.Rank));
        UnitInfo.OnRankChanged += hero =>
        {
            Count(Deed.HeroRankUp(hero.Level, hero.Rank));
            CountFullSet(hero);
        };
        HeroOutfit.OnHeroEquipped += CountFullSet;
        PlayerProfile.OnHeroHired += hero => Count(Deed.HeroHired(hero.GetData()!));
        PlayerProfile.OnAccountLevelReached += level => Count(Deed.AccountLevelReached(level));
        IdleGrind.OnCollected += _ => Count(Deed.RoadLootCollected);
        PlayerProfile.OnCrystalsSpent += amount => Count(Deed.CrystalsSpent(amount));
        MarketManager.OnGoodsBought += lot => Count(Deed.LotBought(isGift: lot.m_IsAdPrice));
        TowerInfo.OnTowerStageCompleted += stage => Count(Deed.TowerStageWon(stage.Order));
    }

    void CountFullSet(UnitInfo hero)
    {
        ItemQuality[] worn = [.. hero.m_Equipment.Values.Select(static item => item.m_Data!.Quality)];
        if (Deed.FullSet(worn) is not { } quality || hero.HasEquippedQualityForQuest(quality)) return;
        hero.AddEquippedQualityForQuest(quality);
        Count(Deed.FullSetWorn(hero.Rank, quality));
    }
}
