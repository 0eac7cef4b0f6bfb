using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Steps that several lessons have in common.</summary>
abstract class Lesson(TutorialGroupType group) : TutorialStage(group)
{
    protected const string Victory = "VictoryDialog";

    protected static PlayerProfile Player => PlayerProfile.Instance;

    protected static bool IsWon(int mission) => Player.GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data?.GetMissionNumber() >= mission;

    protected static bool IsVictory(string action, JsonObject? payload) => action == "MAP.MISSION.END" && payload?.GetString("result", null) == "victory";

    /// <summary>Whether the game has this screen. A lesson whose screen doesn't exist is skipped.</summary>
    protected static bool CanOpen(string screen) => Navigator.Current.CanOpen(screen);

    protected static WaitFor TacticsEnter => new(TutorialStepType.TacticsEnter, SceneNames.Battle);

    /// <summary>From the castle to the list of missions.</summary>
    protected void GoToCampaign() => Add(new ClickButton("castle.to_battle"), new ClickButton("menu.campaign"));

    /// <summary>From the castle to the page of a hero.</summary>
    protected void OpenHero(string unitId, Action then)
    {
        if (CanOpen("HeroesCollection")) Add(new ClickButton("castle.army"), new ClickButton($"heroes.hero:{unitId}").OnComplete(then));
    }

    /// <summary>
    /// Shows a dialogue about something that the player can press. If it is pressed, the lesson shows more; otherwise it goes on without that.
    /// </summary>
    protected void Offer(string line, string target, Action shown, Action passed)
    {
        ShowStoryDialogue words = new(line, target) { IsOffer = true };
        Add(words.OnComplete(() =>
        {
            if (words.IsTakenUp) Add(new ClickButton(target).OnComplete(shown));
            else passed();
        }));
    }

    /// <summary>Closes all dialogs for the player, who would learn nothing from closing one after the other.</summary>
    protected static void GoHome() => UIManager.Instance?.CloseAllDialogs();

    /// <summary>For lessons on a hero's page, which usually is open from the lesson before. Without the hero there is nothing to teach.</summary>
    protected void AtHero(string unitId, Action then)
    {
        if (UIManager.Instance?.FindShown("HeroInfoDialog") is not null) then();
        else Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
        {
            if (Player.FindHeroByGameDataId(unitId) is not null) OpenHero(unitId, then);
        }));
    }

    /// <summary>Pauses the fight when this hero can cast its ultimate, and waits until the player casts it.</summary>
    protected void TeachUltimate(string unitId, string line)
    {
        if (BattleLessons.Find(unitId) is { id.Value: var hero })
            Add(new UnitHasFullMana(hero), new ShowStoryDialogue(line, $"battle.ultimate:{hero}"), new UltimateButtonPress(hero));
    }

    /// <summary>Whether the player can still put the hero on the first of these places, and move it to the second.</summary>
    protected static bool CanPlace(string unitId, params int[] sectors) =>
        Player.FindHeroByGameDataId(unitId)?.m_DbId is { } hero && Player.GetArmy(PlayerArmyType.Default) is { } army &&
        !army.IsInArmy(hero) && !army.m_Squads.Exists(squad => sectors.Contains(squad.m_SquadIndex));
}
