namespace Tyrmoria.Game;

/// <summary>The sectors of the map with their world bosses, and the time until the next one where there is none.</summary>
public sealed class WorldBossListView : GuildEventTabGroup
{
    [FromLayout] GuildWorldBossItem[] m_Cells = null!;

    bool m_IsUpdating;

    public override void UpdateView()
    {
        Dialog.Waiting.Hold(Home);
        AskAgain();
    }

    public override void AskAgain()
    {
        if (m_IsUpdating) return;
        m_IsUpdating = true;
        GameRequest.GetWorldBossesList(checkGuild: false, reply =>
        {
            m_IsUpdating = false;
            Dialog.Waiting.End();
            WorldBossesManager.Instance.UpdateBossMissionsInfo(reply);
            Fill();
            Dialog.SetNotification();
            GuildManager.HearExclusion(reply, Dialog.Hide);
        }, static _ => false);
    }

    void Fill()
    {
        SectorData[] sectors = [.. SectorsDataStorage.Instance.Records
            .Where(static sector => sector.CanGenerateWorldBoss() && sector.IsCampaign).OrderBy(static sector => sector.Number)];
        m_Cells.Show(sectors, static (cell, sector) =>
            cell.SetInfo(sector, WorldBossesManager.Instance.Missions.FindLast(mission => mission.GetSector() == sector && !mission.IsFinished())));
    }
}
