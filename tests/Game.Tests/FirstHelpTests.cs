using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class FirstHelpTests : GameTest
{
    sealed class Course : TutorialGroup
    {
        public override TutorialGroupType GetGroupType() => TutorialGroupType.start_n;
        protected override TutorialStage CreateStage(int index) => new Endless();
    }

    sealed class Endless : TutorialStage
    {
        public Endless() : base(TutorialGroupType.start_n) => Add(new EnterScene(SceneNames.Map));
    }

    readonly FakeTimeProvider m_Clock = new(ServerTime.UtcNow);
    readonly UIManager m_Manager;

    public FirstHelpTests()
    {
        ServerTime.Clock = m_Clock;
        Node scene = new("scene");
        m_Manager = scene.Add(new UIManager(scene));
        SamplePlayer.Enter(static profile => profile["created_at"] = ServerTime.UtcNow.ToString("O"));
        ScriptedLine.Use(("NOTIFICATIONS.DELETE", static _ => []));
        RequestsManager.Instance.Token = "scripted";
        foreach (GameHelperMechanic mechanic in Enum.GetValues<GameHelperMechanic>()) LocalPlayerPrefs.SetGlobalBool(mechanic.ToString(), false);
        LocalPlayerPrefs.DeleteGlobalPref(nameof(FirstHelp));
    }

    public override void Dispose()
    {
        TutorialManager.StartGroup = null;
        TutorialManager.Instance.Reset();
        RequestsManager.Instance.StopAndReset();
        ServerTime.Clock = TimeProvider.System;
        base.Dispose();
    }

    /// <summary>Whether a visit of this screen opens its help.</summary>
    bool Explains<T>() where T : BaseDialog
    {
        m_Manager.GetDialog<T>()!.Show();
        Host.Run();
        bool isExplained = m_Manager.IsDialogShown<GameHelperDialog>();
        m_Manager.CloseAllDialogs();
        return isExplained;
    }

    [Fact]
    public void Help_opens_by_itself_once_where_no_lesson_has_been_and_never_two_in_a_row()
    {
        TutorialManager lessons = TutorialManager.Instance;
        TutorialManager.StartGroup = static () => new Course();
        lessons.Init(new JsonObject { ["tutorial"] = new JsonObject() });
        lessons.TryStartTutorial();
        Assert.True(lessons.IsActive());
        Assert.False(Explains<HeroesCollectionDialog>());
        lessons.InterruptActiveGroup();

        m_Clock.Advance(TimeSpan.FromHours(1));
        Assert.False(Explains<HeroesCollectionDialog>(), "the lesson has been there");
        Assert.True(Explains<CampaignMissionDialog>());
        Assert.False(Explains<MageTowerDialog>(), "something else was read just now");
        Assert.True(Explains<TowerDialog>(), "after the first fights it comes too late");
        m_Clock.Advance(TimeSpan.FromHours(1));
        Assert.False(Explains<CampaignMissionDialog>(), "it is known");
        Assert.True(Explains<MageTowerDialog>(), "what had to wait comes with a later visit");
    }

    /// <summary>Somebody brings a castle to another machine, with a ruin in it and a Tower that was never climbed.</summary>
    [Fact]
    public void On_a_new_machine_help_opens_only_for_what_an_old_castle_has_not_used()
    {
        SamplePlayer.Enter(profile =>
        {
            profile["created_at"] = ServerTime.UtcNow.AddDays(-20).ToString("O");
            profile["base"]!["market"] = false;
            profile["the_tower"]!["relevant_stages"] = new JsonArray();
        });
        Assert.False(Explains<HeroesCollectionDialog>());
        Assert.False(Explains<MageTowerDialog>());
        Assert.True(Explains<MarketDialog>());
        Assert.True(Explains<TowerDialog>());
    }

    [Fact]
    public void Help_waits_while_somebody_is_asked_something()
    {
        CampaignMissionDialog campaign = m_Manager.GetDialog<CampaignMissionDialog>()!;
        campaign.Show();
        m_Manager.GetDialog<ConfirmActionDialog>()!.Show();
        Host.Run();
        Assert.False(m_Manager.IsDialogShown<GameHelperDialog>());
        m_Manager.CloseAllDialogs();
        Assert.True(Explains<CampaignMissionDialog>());
    }
}
