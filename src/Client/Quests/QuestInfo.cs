namespace Tyrmoria.Client;

/// <summary>How far the player is with one variant of a quest.</summary>
public sealed class QuestVariantInfo(QuestVariantData data)
{
    public readonly QuestVariantData Data = data;
    public int StepsDone { get; private set; }
    public bool IsRewarded { get; private set; }

    public bool IsCompleted() => StepsDone >= Data.Steps;
    public void SetStepsDone(int steps) => StepsDone = Math.Min(steps, Data.Steps);
    public void Refresh() => (StepsDone, IsRewarded) = (0, false);
    public void Finish() => (StepsDone, IsRewarded) = (Data.Steps, true);
}

/// <summary>A quest of the player. Its variants are claimed one after the other.</summary>
public sealed class QuestInfo : IComparable<QuestInfo>
{
    readonly List<QuestVariantInfo> m_Variants;

    public QuestInfo(QuestData data)
    {
        Data = data;
        m_Variants = [.. data.Variants.Select(static variant => new QuestVariantInfo(variant))];
    }

    public QuestData Data { get; }

    /// <summary>It was still closed when the day began.</summary>
    public bool IsNewToday { get; private set; }

    /// <summary>The first that isn't claimed; none when all are.</summary>
    public QuestVariantInfo? GetActualQuestVariant() => m_Variants.Find(static variant => !variant.IsRewarded);

    /// <summary>Those whose rewards can still be had.</summary>
    public IEnumerable<QuestVariantData> Ahead => m_Variants.Where(static variant => !variant.IsRewarded).Select(static variant => variant.Data);

    public bool IsOpened() => QuestsManager.Instance.IsOpen(Data);
    public bool IsFullCompleted() => GetActualQuestVariant() is null;
    public bool IsCompleted() => GetActualQuestVariant()?.IsCompleted() ?? true;

    /// <summary>A reward waits to be claimed.</summary>
    public bool IsReady() => IsOpened() && GetActualQuestVariant()?.IsCompleted() == true;

    /// <summary>Rewards that can be claimed one after the other.</summary>
    internal int CountReady() => !IsOpened() ? 0
        : m_Variants.Where(static variant => !variant.IsRewarded).TakeWhile(static variant => variant.IsCompleted()).Count();

    public string GetQuestDescriptionLocalized()
    {
        if (GetActualQuestVariant() is not { Data: { GoalValue1: var first, GoalValue2: var second, Steps: var steps } }) return "";
        string term = Data.Description ?? "";
        if (Data is MainQuestData { Goal: QuestGoalMain.EquipFullEquipmentSetOnHero })
            return Localization.Format(term, first, Localization.Get(Helper.ParseItemQualityWithoutNone(second).ToString()));
        // The steps are days here. "All quests of a day" beside "2/5" was a riddle.
        if (Data is RepetitiveQuestData { Goal: QuestGoalRepetitive.EarnCompleteAllDailyQuestReward } quest)
            return TellBeginner(quest, Localization.Format(term, steps));
        return TellGift(second != 0 ? Localization.Format(term, first, second) : Localization.Format(term, first));
    }

    /// <summary>
    /// What has opened since the morning is a gift. Each says so itself: who saw all quests for the first time that day had believed that none is needed.
    /// </summary>
    string TellGift(string words) => !IsNewToday || Data is not DailyQuestData { Goal: not QuestGoalDaily.CompleteAllDailyQuests } ? words
        : Localization.Format("quest_not_needed", words, Localization.Get(DailyQuestsDataStorage.Instance.Records
            .First(static quest => quest.Goal == QuestGoalDaily.CompleteAllDailyQuests).Name ?? ""));

    /// <summary>Whoever came on a Sunday sees a quest that is done already, which looked like a mistake. Later nobody needs to know.</summary>
    static string TellBeginner(RepetitiveQuestData quest, string words) =>
        QuestTimers.DaysBefore(quest.QuestType, PlayerProfile.Instance.RegistrationDate, ServerTime.UtcNow) > 0
            ? Localization.Format("quest_first_days", words) : words;

    /// <summary>What can be claimed comes first, what is all claimed last.</summary>
    public int CompareTo(QuestInfo? other) => other is null ? 1 : Place().CompareTo(other.Place());
    (bool, bool, int) Place() => (IsFullCompleted(), !IsCompleted(), Data.Priority);

    internal QuestVariantInfo Of(QuestVariantData data) => m_Variants.Find(variant => variant.Data == data)!;
    internal void Refresh() => m_Variants.ForEach(static variant => variant.Refresh());

    /// <summary>What the server doesn't list is claimed.</summary>
    /// <param name="mayLag">steps were taken while it was asked, and stay</param>
    internal void UpdateCurrentVariantState(JsonObject state, bool mayLag)
    {
        IsNewToday = state.GetBool("is_new_today", false);
        JsonObject[] open = [.. state.Objects("variants")];
        foreach (QuestVariantInfo variant in m_Variants)
        {
            int done = variant.StepsDone;
            variant.Finish();
            if (Array.Find(open, told => told.Get<string>("id") == variant.Data.Id) is not { } found) continue;
            variant.Refresh();
            variant.SetStepsDone(Math.Max(mayLag ? done : 0, found.GetInt("step")));
        }
    }
}
