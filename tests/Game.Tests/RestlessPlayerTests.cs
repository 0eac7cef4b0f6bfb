using System.Numerics;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>
/// Somebody presses whatever there is in the middle of everything, turns the window about and leaves it. The battle still
/// comes to its end, and after it the next one.
/// </summary>
public sealed class RestlessPlayerTests : BattleTest
{
    readonly Random m_Random = new(11);

    sealed class Hunt : IWorldBossMission
    {
        public Hunt() => MissionHp.Init(MissionData!, 1);
        public WorldBossMissionData? MissionData { get; } = WorldBossMissionsDataStorage.Instance.Records.First();
        public MissionHp MissionHp { get; } = new();
        public void Finish(Contexts contexts) => MissionHp.Finish(contexts);
    }

    static IMissionConfig Mission(BattleMode mode) => mode switch
    {
        BattleMode.Pvp => new PvPMissionConfig(new Opponent("middle"), 40, PvpBattleType.Default),
        BattleMode.WorldBoss => new WorldBossMissionConfig(new Hunt(), 0),
        BattleMode.Siege => new SiegeMissionConfig("", TestMissions.Find("6-1")!, true),
        BattleMode.Tower => new TowerMissionConfig(TowerStagesDataStorage.Instance.Records.First()),
        _ => new CampaignMissionConfig(TestMissions.Find("6-1")!, MissionDifficulty.Normal),
    };

    /// <summary>With the button that gives up, most battles would be over too soon to show anything.</summary>
    [Theory, Slow]
    [InlineData(BattleMode.Campaign, true)]
    [InlineData(BattleMode.Campaign, false)]
    [InlineData(BattleMode.Pvp, false)]
    [InlineData(BattleMode.Tower, false)]
    [InlineData(BattleMode.WorldBoss, false, 1)]
    [InlineData(BattleMode.Siege, false, 1)]
    public void The_battle_comes_to_its_end_and_the_next_one_begins(BattleMode mode, bool givesUp, int battles = 2)
    {
        BattleStart.Open(new TestBattle(Mission(mode), TestArmies.Find("strong")!, Seed: 5));
        for (int battle = 1; battle <= battles; battle++)
        {
            while (!UIManager.Instance!.IsDialogShown<BattleResultDialog>())
            {
                Assert.True(GameTime.Time < 600, $"The battle never ends, it is in {State}");
                DoSomething(givesUp);
                CheckPause();
            }
            if (battle == battles) break;
            // Impatient here too.
            for (int press = 0; press < 2; press++) UIManager.Instance.GetDialog<BattleResultDialog>()!.OnClickAgain();
            Assert.True(Host.RunUntil(static () => State == BattleState.StageInProgress), $"No next battle, it is in {State}");
        }
        Assert.Equal([], Complaints);
    }

    void DoSomething(bool givesUp)
    {
        switch (m_Random.Next(10))
        {
            case 0:
                InputState.PressKey(Key.Escape);
                InputState.ReleaseKey(Key.Escape);
                break;
            case 1:
                Screen.Resize(m_Random.Next(800, 2560), m_Random.Next(600, 1080));
                break;
            case 2:
                FrameLoop.Pause(true);
                Host.Run();
                FrameLoop.Pause(false);
                break;
            case < 8:
                List<Widget> buttons = [];
                FindButtons(SceneObjects.Roots, givesUp, buttons);
                if (buttons.Count > 0) Press(buttons[m_Random.Next(buttons.Count)]);
                break;
        }
        Host.Run(m_Random.NextSingle() * 0.4);
    }

    /// <summary>Short or long, once or twice.</summary>
    void Press(Widget button)
    {
        Vector2 at = new Vector2(button.WorldBox.MidX, button.WorldBox.MidY) * Interface.Scale;
        for (int times = m_Random.Next(1, 3); times > 0; times--)
        {
            InputState.Press(InputState.Mouse, at);
            if (m_Random.Next(3) == 0) Host.Run(m_Random.NextSingle() * 0.5);
            InputState.Release(InputState.Mouse, at);
        }
    }

    static void FindButtons(IEnumerable<SceneObject> among, bool givesUp, List<Widget> found)
    {
        foreach (SceneObject item in among.Where(static item => item.ActiveSelf))
        {
            if (item is Button || item.Get<UltimateButton>() is not null)
                if (givesUp || item.Name != "RetreatButton") found.Add((Widget)item);
            FindButtons(item.Children, givesUp, found);
        }
    }

    /// <summary>The battle stands still while its dialog is open, and only then. Between two stages it is open and waits for the next one.</summary>
    void CheckPause()
    {
        if (State != BattleState.StageInProgress) Host.Run();
        bool isShown = UIManager.Instance!.IsDialogShown<CombatSettingsDialog>();
        GameStateContext game = UIManager.Instance.BattleContexts!.gameState;
        Assert.Equal(isShown && State == BattleState.StageInProgress && BattleLogic.IsPauseAvailable(UIManager.Instance.BattleContexts), game.isPause);
        Assert.Equal(game.isPause, Audio.IsBattlePaused);
        Assert.False(isShown && game.hasGameOver);
    }
}
