namespace Tyrmoria.Game;

/// <summary>Asks the server which balance it uses, and where its files are.</summary>
sealed class LoadBalanceInfo(LoadingInfo m_LoadingInfo) : LoadingStage
{
    protected override void ResetBeforeRestart() => m_LoadingInfo.ClearBalanceInfo();

    protected override void OnStart() =>
        RequestsManager.Instance.SendInOrder(ServerAPI.BalanceExport(RequestsManager.Instance.Token, AppInfo.Version, null, null, reply =>
        {
            string version = reply.Get<string>("version") ?? throw new JsonReadException("The reply has no " + "version");
            string files = reply.Get<string>("static") ?? throw new JsonReadException("The reply has no " + "static");
            m_LoadingInfo.SetBalanceInfo(version, reply.GetInt("revision"), files);
            Finish();
        }, error =>
        {
            if (error.m_ServerErrorCode == ServerErrorCode.UnknownToken && AutomaticRestart.Try()) return true;
            error.SetErrorCodeExplanation("DOWNLOAD_DATA_INFO");
            Finish(error);
            return true;
        }));
}
