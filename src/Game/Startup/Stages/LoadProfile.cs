using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Fetches the player's profile.</summary>
sealed class LoadProfile(LoadingInfo m_LoadingInfo) : LoadingStage
{
    bool m_HasWalked;

    protected override void ResetBeforeRestart() => PlayerProfile.Instance.Reset();

    protected override void OnStart() =>
        RequestsManager.Instance.SendInOrder(ServerAPI.Profile(RequestsManager.Instance.Token, m_LoadingInfo.Balance!.Hash, Take, HandleError));

    void Take(JsonObject profile)
    {
        PlayerProfile.Instance.Init(profile);
        CrashReporter.Identify(LocalGameState.CurrentGameServerInfo?.m_Id, PlayerProfile.Instance.PlayerId);
        ServerAnalytics.Tell();
        AppAnalytics.InitProfile(unarchived: profile["unarchived_at"] is not null, profile.Get<string>("af_status"));
        AdOffersManager.Instance.Load();
        TutorialManager.Instance.Init(profile);
        m_LoadingInfo.InterruptedDungeon = InterruptedDungeon.Read(profile.Get<JsonObject>("resolutions"));
        m_LoadingInfo.InterruptedSiege = InterruptedSiege.Read(profile.Get<JsonObject>("resolutions"));
        Whereabouts.KnowHost(profile.GetString("host", null));
        RequestsManager.Instance.ResetSeqCounter();
        ChatHttpManager.Instance.TryInit();
        LocalNotificationsManager.Init();
        if (Lessons.KnownMissions is > 0 and int known && !m_HasWalked) WalkKnownRoad(known);
        else Finish();
    }

    /// <summary>
    /// On a friend's server, a new castle begins with the missions that the player has won at home. Only the profile has everything that they have brought,
    /// so it is fetched again.
    /// </summary>
    void WalkKnownRoad(int missions)
    {
        m_HasWalked = true;
        GameRequest.WalkKnownRoad(missions, _ =>
        {
            PlayerProfile.Instance.Reset();
            OnStart();
        }, error =>
        {
            // If the call is only lost, it is sent again, and the profile is read after its answer. Until then no other stage may send anything: the server
            // expects the number 0 afterwards.
            if (error.MayPass) return false;
            Finish();
            return true;
        });
    }

    bool HandleError(Error error)
    {
        if (error.m_ServerErrorCode == ErrorCode.OtherBalance)
        {
            Helper.DeleteLocalBalanceFiles();
            if (AutomaticRestart.Try()) return true;
        }
        error.SetErrorCodeExplanation("PROFILE");
        Finish(error);
        return true;
    }
}
