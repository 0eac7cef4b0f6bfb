namespace Tyrmoria.Game;

sealed class GuildEventsDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("bosses", static () =>
        {
            SampleBosses.Enter();
            Dialog<GuildEventsDialog>().Show(GuildEvents.world_boss);
        });
        Add("scouts", static () =>
        {
            SampleScouts.Enter();
            Dialog<GuildEventsDialog>().Show(GuildEvents.scout);
        });
        Add("nobody asks", static () =>
        {
            SampleScouts.Enter().ScoutSharedMissions.Clear();
            Dialog<GuildEventsDialog>().Show(GuildEvents.scout);
        });
        Add("sieges", static () => { SampleSiege.Enter(); Dialog<GuildEventsDialog>().Show(GuildEvents.map_control); });
        Add("pause between sieges", static () => { SampleSiege.Enter(isPeace: true); Dialog<GuildEventsDialog>().Show(GuildEvents.map_control); });
        Add("a boss waits beside it", static () => { SampleBosses.Enter(); Dialog<GuildEventsDialog>().Show(GuildEvents.map_control); });
        Add("no siege of ours", static () => { SampleSiege.Enter(attacked: 0); Dialog<GuildEventsDialog>().Show(GuildEvents.map_control); });
    }
}
