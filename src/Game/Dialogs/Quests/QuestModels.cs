using Tyrmoria.Core;

namespace Tyrmoria.Game;

public enum QuestState { InProgress, Ready, Claimed }

/// <summary>What a row of the quests dialog shows of a quest. The quest's own state fills it.</summary>
/// <param name="CanGo">a quest that is not done yet leads to where it is done</param>
public sealed record QuestModel(string Name, string Description, string Icon, int StepsDone, int Steps, IReadOnlyList<ItemLook> Rewards, bool CanGo = false, bool IsClaimed = false)
{
    public QuestState State => IsClaimed ? QuestState.Claimed : StepsDone >= Steps ? QuestState.Ready : QuestState.InProgress;
}

/// <summary>A day of the login calendar.</summary>
public sealed record LoginDayModel(int Day, ItemLook Reward, bool IsCollected, bool IsToday, bool IsNewHero = false);

/// <summary>The quests of all tabs, and what happens when a row's button is pressed.</summary>
public interface IQuestBook
{
    IReadOnlyList<QuestModel> Quests(QuestsDialog.TabType tab);
    IReadOnlyList<LoginDayModel> Calendar { get; }
    TimeSpan TimeToRefresh { get; }

    /// <summary>Grants the reward of a finished quest.</summary>
    void Claim(QuestModel quest);

    /// <summary>Leads to where the quest is done.</summary>
    void Go(QuestModel quest);
    void Collect(LoginDayModel day);
}
