namespace Tyrmoria.Client;

/// <summary>The player's progress in one variant of a quest.</summary>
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

    /// <summary>The quest was still closed when the day began.</summary>
    public bool IsNewToday { get; private set; }

    /// <summary>The first variant that isn't claimed; null when all are.</summary>
    public QuestVariantInfo? GetActualQuestVariant() => m_Variants.Find(static variant => !variant.IsRewarded);

    /// <summary>The variants whose rewards can still be claimed.</summary>
    public IEnumerable<QuestVariantData> Ahead => m_Variants.Where(static variant => !variant.IsRewarded).Select(static variant => variant.Data);

    public bool IsOpened() => QuestsManager.Instance.IsOpen(Data);
    public bool IsFullCompleted() => GetActualQuestVariant() is null;
    public bool IsCompleted() => GetActualQuestVariant()?.IsCompleted() ?? true;

    /// <summary>A reward waits to be claimed.</summary>
    public bool IsReady() => IsOpened() && GetActualQuestVariant()?.IsCompleted() == true;

    /// <summary>The number of rewards that can be claimed one after the other.</summary>
    internal int CountReady() => !IsOpened() ? 0
        : m_Variants.Where(static variant => !variant.IsRewarded).TakeWhile(static variant => variant.IsCompleted()).Count();

    public string GetQuestDescriptionLocalized()
    {
        if (GetActualQuestVariant() is not { Data: { GoalValue1: var first, GoalValue2: var second, Steps: var steps } }) return "";
        string term = Data.Description ?? "";
        if (Data is MainQuestData { Goal: QuestGoalMain.EquipFullEquipmentSetOnHero })
            return Localization.Format(term, first, Localization.Get(Helper.ParseItemQualityWithoutNone(second).ToString()));
        // The steps are days here, so the text tells their number. Otherwise "All quests of a day" beside "2/5" would be unclear.
        if (Data is RepetitiveQuestData { Goal: QuestGoalRepetitive.EarnCompleteAllDailyQuestReward } quest)
            return TellBeginner(quest, Localization.Format(term, steps));
        return TellGifts(second != 0 ? Localization.Format(term, first, second) : Localization.Format(term, first));
    }

    /// <summary>
    /// The quest to finish all others doesn't need those that opened today, and its text names them until it is done. Without names, a player who sees all
    /// quests for the first time would believe that none is needed.
    /// </summary>
    string TellGifts(string words)
    {
        if (Data is not DailyQuestData { Goal: QuestGoalDaily.CompleteAllDailyQuests } || IsCompleted()) return words;
        string gifts = string.Join(" · ", QuestsManager.Instance.DailyQuestsSystem.Quests
            .Where(static quest => quest.IsNewToday && quest.IsOpened() && !quest.IsFullCompleted())
            .Select(static quest => Localization.Get(quest.Data.Name ?? "")));
        return gifts.Length == 0 ? words : Localization.Format("quest_not_needed", words, gifts);
    }

    /// <summary>
    /// Tells new players that the days before they came count as done. Otherwise a quest with finished steps would look like a mistake. After the first week or
    /// month there is nothing to tell.
    /// </summary>
    static string TellBeginner(RepetitiveQuestData quest, string words) =>
        QuestTimers.DaysBefore(quest.QuestType, PlayerProfile.Instance.RegistrationDate, ServerTime.UtcNow) > 0
            ? Localization.Format("quest_first_days", words) : words;

    /// <summary>Quests that can be claimed come first, quests that are fully claimed come last.</summary>
    public int CompareTo(QuestInfo? other) => other is null ? 1 : Place().CompareTo(other.Place());
    (bool, bool, int) Place() => (IsFullCompleted(), !IsCompleted(), Data.Priority);

    internal QuestVariantInfo Of(QuestVariantData data) => m_Variants.Find(variant => variant.Data == data)!;
    internal void Refresh() => m_Variants.ForEach(static variant => variant.Refresh());

    /// <summary>Variants that the server doesn't list count as claimed.</summary>
    /// <param name="mayLag">whether to keep steps that the player has done during the request</param>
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
