namespace Tyrmoria.Game;

/// <summary>Fetches how far the player is in the dungeons, once they are open.</summary>
sealed class LoadDungeons(LoadingInfo m_LoadingInfo) : LoadingStage
{
    protected override void OnStart()
    {
        if (m_LoadingInfo.InterruptedDungeon is null && !PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.dungeons))
        {
            Finish();
            return;
        }
        GameRequest.DungeonsGetInfo(reply =>
        {
            DungeonsManager.Instance.Init(reply);
            Finish();
        });
    }
}
