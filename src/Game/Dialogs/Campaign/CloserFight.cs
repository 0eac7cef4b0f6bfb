using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// When the next mission is out of reach, suggests where the same squad has better chances: on another difficulty, or in the Tower. A press leads there.
/// </summary>
sealed class CloserFight : BehaviourOn<Widget>
{
    /// <summary>A fight is suggested only if the squad wins at least this share of the tries.</summary>
    const double Promising = 0.3;

    [FromLayout] Label m_Where = null!;

    IMissionConfig? m_Best;
    Routine? m_Search;

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Whether the search is still running.</summary>
    internal static bool IsSearching { get; private set; }

    public void Hide()
    {
        IsSearching = false;
        m_Search?.Stop();
        m_Best = null;
        Home.SetActive(false);
    }

    /// <param name="hopeless">the fight on the screen</param>
    public void LookAround(CampaignMissionConfig hopeless)
    {
        Hide();
        IsSearching = true;
        m_Search = UIManager.Instance?.StartRoutine(Search(hopeless.Difficulty));
    }

    IEnumerator Search(MissionDifficulty shown)
    {
        double best = Promising;
        PlayerArmyInfo? army = Player.GetArmy(PlayerArmyType.Default);
        foreach (IMissionConfig fight in army is null ? [] : Others(shown))
        {
            IEnumerator tries = FightForecast.Run(fight, army!.m_Squads, outlook =>
            {
                if (outlook.Chance < best) return;
                best = outlook.Chance;
                Show(fight, outlook);
            }, asksWhy: false);
            while (tries.MoveNext()) yield return tries.Current;
        }
        IsSearching = false;
    }

    static IEnumerable<IMissionConfig> Others(MissionDifficulty shown)
    {
        for (MissionDifficulty difficulty = MissionDifficulty.Normal; difficulty <= MissionDifficulty.VeryHard; difficulty++)
            if (difficulty != shown && Player.IsCampaignDifficultyOpened(difficulty) && Player.GetFirstUncompletedMissionData(difficulty) is { } next)
                yield return Player.FightIn(next, difficulty);
        if (TowerClimb.NextFight is { } floor) yield return new TowerMissionConfig(floor);
    }

    void Show(IMissionConfig fight, Outlook outlook)
    {
        m_Best = fight;
        string name = fight is CampaignMissionConfig mission
            ? Localization.Get(mission.Difficulty.ToString()) : TowerDialog.NameOf(((TowerMissionConfig)fight).Data);
        m_Where.Text = $"{name}  ·  {outlook.Tries}";
        Home.SetActive(true);
    }

    void OnClick()
    {
        if (m_Best is CampaignMissionConfig mission) Object.GetInParents<CampaignMissionDialog>()?.OnClickDifficultyTab((int)mission.Difficulty);
        else Navigator.Current.Open("Tower");
    }
}
