namespace Tyrmoria.Client;

/// <summary>Where a hero whom somebody wants may come from, as the balance has it.</summary>
public static class SoulSources
{
    /// <summary>
    /// The stones that may hold him in person, and that the player can have. Whom he knows comes out of none that still holds a stranger who is as good:
    /// strangers come first.
    /// </summary>
    public static IEnumerable<MaterialData> Stones(UnitData hero) =>
        from stone in SoulStones.List()
        let cards = SoulStones.Cards(stone)
        let own = cards.Find(card => card.UnitId == hero.Id)
        where own is not null && (SoulStones.IsStranger(own) || !cards.Exists(card => card.Quality == own.Quality && SoulStones.IsStranger(card)))
        select MaterialsDataStorage.Instance.GetById(stone.MaterialId) into material where material is not null select material;

    /// <summary>The first and the last mission whose chests may hold his souls; none when there is no such mission any more: nobody wins one twice.</summary>
    public static (int First, int Last)? Missions(UnitData hero, MissionDifficulty difficulty)
    {
        int[] numbers = [.. MissionsDataStorage.Instance.Records
            .Where(mission => !PlayerProfile.Instance.IsMissionCompleted(mission.Id, difficulty)
                && Array.Exists(mission.GetLootboxData(difficulty), chest => MayHold(chest.m_Id, hero.SoulData?.Id)))
            .Select(static mission => mission.GetMissionNumber()).Where(static number => number > 0)];
        return numbers.Length == 0 ? null : (numbers.Min(), numbers.Max());
    }

    /// <summary>Where many of his souls come at once, as long as they can still be had: with some of these he is sure to come.</summary>
    public static IEnumerable<string> AtOnce(UnitData hero)
    {
        if (hero.SoulData?.Id is not { } soul) return [];
        QuestsManager quests = QuestsManager.Instance;
        (int Cycle, int Day) next = (quests.LoginQuest?.GetCurrentCycle() ?? 0, quests.LoginQuest?.GetCurrentDayNum() ?? 0);
        int lastCycle = LoginQuestsDataStorage.Instance.m_CyclesData.Keys.DefaultIfEmpty().Max();
        return
        [
            .. from difficulty in new[] { MissionDifficulty.Normal, MissionDifficulty.Hard, MissionDifficulty.VeryHard }
               from step in GameProgressDataStorage.Instance.GetProgressRewards(difficulty)
               where step.GetRewardsForDifficulty(difficulty)?.m_MaterialId == soul
                   && !PlayerProfile.Instance.GetMissionInfo(step.MissionData!.Id).IsRewarded(difficulty)
               select Say("game_progress_title", UIHelper.List([Localization.Get(difficulty.ToString()),
                   Localization.Format("campaign_mission_name", step.MissionData!.GetMissionNumber())])),
            .. from quest in quests.MainQuestsSystem.Quests
               from variant in quest.Ahead
               where variant.MaterialId == soul
               select Say(quest.Data.Name ?? "", Localization.Format(quest.Data.Description ?? "", variant.GoalValue1, variant.GoalValue2)),
            // The last round begins again and again.
            .. from day in LoginQuestsDataStorage.Instance.Records
               where day.MaterialId == soul && (day.Cycle == lastCycle || (day.Cycle, day.Day).CompareTo(next) >= 0)
               select Say("login_reward_title", Localization.Format("day", quests.LoginQuest?.NextNumberOf(day) ?? day.Day)),
            .. from offer in PromoOffersManager.Instance.Available
               where offer.GetHero() == hero
               select Say("shop_tab_offers", Localization.Get(offer.Name)),
        ];

        static string Say(string place, string what) => UIHelper.NameAndValue(Localization.Get(place), what);
    }

    /// <summary>What others than missions give, and what may hold his souls.</summary>
    public static IEnumerable<string> Chests(UnitData hero) =>
        from chest in LootboxesDataStorage.Instance.Records
        where chest.m_DropList.Length == 0 && MayHold(chest.Id, hero.SoulData?.Id)
        select Localization.Get(chest.Name ?? "");

    static bool MayHold(string? chest, string? soul) =>
        LootboxesDataStorage.Instance.GetById(chest)?.m_LootList.Any(drop => LootsDataStorage.Instance.GetById(drop.m_Id)?.HasMaterial(soul) == true) == true;
}
