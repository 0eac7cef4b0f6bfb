namespace Tyrmoria.Client;

/// <summary>Where a hero whom the player wants may come from, according to the balance.</summary>
public static class SoulSources
{
    /// <summary>
    /// The stones that may contain the hero himself, and that the player can get. A hero whom the player already knows never comes out of a stone that still
    /// contains an unknown hero of the same quality.
    /// </summary>
    public static IEnumerable<MaterialData> Stones(UnitData hero) =>
        from stone in SoulStones.List()
        let cards = SoulStones.Cards(stone)
        let own = cards.Find(card => card.UnitId == hero.Id)
        where own is not null && (SoulStones.IsStranger(own) || !cards.Exists(card => card.Quality == own.Quality && SoulStones.IsStranger(card)))
        select MaterialsDataStorage.Instance.GetById(stone.MaterialId) into material where material is not null select material;

    /// <summary>
    /// The first and the last mission whose chests may hold the hero's souls. Only missions that aren't won yet count, because none can be won twice. Null when
    /// there are none.
    /// </summary>
    public static (int First, int Last)? Missions(UnitData hero, MissionDifficulty difficulty)
    {
        int[] numbers = [.. MissionsDataStorage.Instance.Records
            .Where(mission => !PlayerProfile.Instance.IsMissionCompleted(mission.Id, difficulty)
                && Array.Exists(mission.GetLootboxData(difficulty), chest => MayHold(chest.m_Id, hero.SoulData?.Id)))
            .Select(static mission => mission.GetMissionNumber()).Where(static number => number > 0)];
        return numbers.Length == 0 ? null : (numbers.Min(), numbers.Max());
    }

    /// <summary>
    /// Rewards that bring many of the hero's souls at once, as long as the player can still get them. With some of these the hero is sure to come.
    /// </summary>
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
            // The last cycle is repeated again and again.
            .. from day in LoginQuestsDataStorage.Instance.Records
               where day.MaterialId == soul && (day.Cycle == lastCycle || (day.Cycle, day.Day).CompareTo(next) >= 0)
               select Say("login_reward_title", Localization.Format("day", quests.LoginQuest?.NextNumberOf(day) ?? day.Day)),
            .. from offer in PromoOffersManager.Instance.Available
               where offer.GetHero() == hero
               select Say("shop_tab_offers", Localization.Get(offer.Name)),
        ];

        static string Say(string place, string what) => UIHelper.NameAndValue(Localization.Get(place), what);
    }

    /// <summary>Chests that don't come from missions and may hold the hero's souls.</summary>
    public static IEnumerable<string> Chests(UnitData hero) =>
        from chest in LootboxesDataStorage.Instance.Records
        where chest.m_DropList.Length == 0 && MayHold(chest.Id, hero.SoulData?.Id)
        select Localization.Get(chest.Name ?? "");

    static bool MayHold(string? chest, string? soul) =>
        LootboxesDataStorage.Instance.GetById(chest)?.m_LootList.Any(drop => LootsDataStorage.Instance.GetById(drop.m_Id)?.HasMaterial(soul) == true) == true;
}
