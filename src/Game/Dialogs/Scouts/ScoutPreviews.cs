namespace Tyrmoria.Game;

sealed class ScoutMissionDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Dialog<ScoutMissionDialog>().Show(SampleScouts.Enter().GetScoutMission("find_1")));
        Add("half beaten, for crystals", static () =>
        {
            ScoutMissionInfo find = SampleScouts.Enter().GetScoutMission("find_2")!;
            find.IncrementAttempts();
            find.Share();
            Dialog<ScoutMissionDialog>().Show(find);
        });
        Add("help", static () => Dialog<ScoutMissionDialog>().Show(SampleScouts.Enter().GetScoutSharedMission("shared_1")));
        Add("somebody fights there", static () => Dialog<ScoutMissionDialog>().Show(SampleScouts.Enter().GetScoutSharedMission(SampleScouts.Fought)));
        Add("help for crystals", static () =>
        {
            ScoutSharedInfo find = SampleScouts.Enter().GetScoutSharedMission("shared_1")!;
            while (PlayerProfile.Instance.GetScoutHelpAttemptsLeft() > 0) PlayerProfile.Instance.IncrementScoutHelpAttempts();
            Dialog<ScoutMissionDialog>().Show(find);
        });
    }
}

sealed class MissionEnemyInfoDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Show("e_piper"));
        Add("great", static () => Show("e_titan"));
    }

    static void Show(string unit)
    {
        SamplePlayer.Enter();
        string id = FixedIds.Of(unit);
        SquadData squad = MissionsDataStorage.Instance.Records.SelectMany(static mission => mission.GetSquadsForDifficulty(MissionDifficulty.Normal) ?? [])
            .SelectMany(static stage => stage ?? []).First(squad => squad.HeroId == id);
        Dialog<MissionEnemyInfoDialog>().Show(squad);
    }
}

sealed class ScoutOutcomePreview : ResultPreview
{
    protected override void Describe() => Add("defeat", static _ =>
    {
        ScoutMissionInfo find = SampleScouts.Enter().GetScoutMission("find_2")!;
        Dialog<DefeatDialog>().Show(ScoutOutcome.Defeat(find, isShared: false) with
        {
            Enemy = new(45, 21.3f, Localization.Format("scout_damage_done", BossLook.Damage(21.3f)))
        });
    });
}
