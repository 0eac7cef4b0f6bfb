using Tyrmoria.Balance;
using Tyrmoria.Client;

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
        Dialog<MissionEnemyInfoDialog>().Show(UnitsDataStorage.Instance.GetById(FixedIds.Of(unit)));
    }
}
