using System.Diagnostics;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools.Tests;

/// <summary>Marks mean something as long as few of them come at a time.</summary>
public sealed class FirstEveningTests : IDisposable
{
    /// <summary>The lessons are over then, and the Castle shows all its buttons.</summary>
    const int FirstFree = 5, LastOfEvening = 16;

    /// <summary>Marks that one victory may light.</summary>
    const int Most = 2;

    readonly TemporaryDataFolder m_Folder = new();
    readonly ServerProcess m_Server;
    readonly Dictionary<string, Move> m_Moves = Moves.All.SelectMany(static feature => feature.Each()).ToDictionary(static move => move.Name);
    readonly Random m_Dice = new(1);

    public FirstEveningTests()
    {
        m_Server = Task.Run(static () => ServerProcess.Start(new ProcessStartInfo("dotnet", [typeof(DevActions).Assembly.Location, "--serve"]),
            Path.GetDirectoryName(GameConfig.LocalServerFile)!)).GetAwaiter().GetResult();
        new Session().Begin(m_Server.Address);
    }

    static PlayerProfile Player => PlayerProfile.Instance;

    static readonly (string Name, Func<bool> IsLit)[] s_Marks =
    [
        ("heroes", static () => UINotificationsManager.Instance.HasNewHeroesNotifications()),
        ("quests", static () => QuestsManager.Instance.IsRewardWaiting()),
        ("mail", static () => MailManager.Instance.HasUnreadMessages()),
        ("progress", static () => Player.HasUnclaimedGameProgressReward()),
        ("shop", static () => Player.IsFreeDailyDealAvailable() || AdsManager.Instance.IsChestAdAvailable()),
        ("arena", static () => UINotificationsManager.Instance.HasArenaNotification()),
        ("dungeons", static () => UINotificationsManager.Instance.NeedShowDungeonNotification()),
        ("map", static () => UINotificationsManager.Instance.HasMapNotification()),
        ("souls", static () => UINotificationsManager.Instance.HasNewSoulsNotification()),
    ];

    [Fact, Slow]
    public void After_each_victory_one_or_two_new_things_wait()
    {
        List<string> crowded = [];
        string[] known = [];
        for (int number = 1; number <= LastOfEvening; number++)
        {
            Win(Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal)!);
            string[] lit = Lit();
            if (number >= FirstFree && lit.Except(known).Count() > Most) crowded.Add($"after mission {number}: {string.Join(", ", lit.Except(known))}");
            if (number >= FirstFree) TakeAll();
            known = Lit();
        }
        Assert.Empty(crowded);
    }

    static string[] Lit()
    {
        foreach (Moves feature in Moves.All) feature.CatchUp();
        Session.Current.Settle();
        return [.. s_Marks.Where(static mark => mark.IsLit()).Select(static mark => mark.Name)];
    }

    static void Win(MissionData mission)
    {
        CampaignBattles.Start(mission, MissionDifficulty.Normal, CampaignBattles.UnitsCheck(Player.GetArmy(PlayerArmyType.Default)!));
        Session.Current.Wait(done => CampaignBattles.Win(mission, MissionDifficulty.Normal, mission.GetStagesAmount(MissionDifficulty.Normal), _ => done()));
    }

    /// <summary>What waits behind the marks.</summary>
    void TakeAll()
    {
        foreach (string move in new[] { "ClaimQuest", "ClaimMilestone", "ClaimAllLetters", "ReadLetter", "TakeGift", "OpenWaitingChest", "CallHero" })
            for (int i = 0; i < 20 && m_Moves[move].Try(m_Dice); i++) Session.Current.Settle();
        for (BaseBuildingType building = BaseBuildingType.castle; building < BaseBuildingType.expedition; building++) Player.TryRepairBuilding(building);
        UINotificationsManager.Instance.ClearNewHeroesNotifications();
        Session.Current.Settle();
    }

    public void Dispose()
    {
        m_Server.Dispose();
        m_Folder.Dispose();
    }
}
