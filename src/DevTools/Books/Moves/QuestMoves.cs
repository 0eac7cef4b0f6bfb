namespace Tyrmoria.DevTools;

/// <summary>The player claims quests that are done, and collects the gifts of the calendar.</summary>
sealed class QuestMoves : Moves
{
    static QuestsManager Manager => QuestsManager.Instance;
    static IEnumerable<QuestInfo> Quests =>
        [.. Manager.DailyQuestsSystem.Quests, .. Manager.MainQuestsSystem.Quests, .. Manager.WeeklyQuestsSystem.Quests, .. Manager.MonthlyQuestsSystem.Quests];

    public override void Load() => GameRequest.QuestsGetInfo(Manager.Init);
    public override IEnumerable<object> Books => [Manager];
    public override void CatchUp() => Manager.TryRefreshTimers();

    [Often(20)]
    public bool ClaimQuest(Random dice)
    {
        CatchUp();
        QuestInfo[] ready = [.. Quests.Where(static quest => quest.IsReady())];
        if (ready.Length == 0) return false;
        Session.Current.Wait(done => Manager.Claim(ready[dice.Next(ready.Length)], (_, _) => done()));
        return true;
    }

    [Often(20)]
    public bool CollectGift(Random dice)
    {
        if (!Manager.IsLoginRewardWaiting()) return false;
        Session.Current.Wait(done => Manager.CollectLoginReward(_ => done()));
        return true;
    }

    public override IEnumerable<string> Tell() =>
        from quest in Quests
        where quest.IsOpened() && quest.GetActualQuestVariant() is not null
        let variant = quest.GetActualQuestVariant()
        select $"{Localization.Get(quest.Data.Name ?? ""),-20} {variant.StepsDone}/{variant.Data.Steps}";
}
