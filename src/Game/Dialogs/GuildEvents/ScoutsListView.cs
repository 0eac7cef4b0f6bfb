namespace Tyrmoria.Game;

/// <summary>The scouts' finds for which other members of the guild ask for help.</summary>
public sealed partial class ScoutsListView : GuildEventTabGroup
{
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] EmptyNote m_Nobody = null!;
    [FromLayout] Label m_AttemptsText = null!;

    /// <summary>The finds that were shown last; empty when the dialog is opened.</summary>
    ScoutSharedInfo[] m_Seen = [];

    public override void UpdateView()
    {
        Dialog.Waiting.Hold(Home);
        AskAgain();
    }

    public override void AskAgain() => ScoutManager.Instance.UpdateSharedMissionsList(() =>
    {
        Dialog.Waiting.End();
        m_Scroller.StayFor(Fill);
        Dialog.SetNotification();
    });

    [Listens(typeof(ScoutMissionDialog), nameof(ScoutMissionDialog.OnNotifiedMissionCompleted))]
    void Fill()
    {
        ScoutSharedInfo[] open = [.. ScoutManager.Instance.ScoutSharedMissions.Where(static shared => shared.MissionInfo.IsAvailable())];
        m_Scroller.Show<ScoutSharingItem, ScoutSharedInfo>(open, static (row, shared) => row.SetInfo(shared));
        // If the list becomes empty while the player looks at it, a text says why. Otherwise it would look like an error.
        if (m_Seen.Length > 0 && open.Length == 0)
            m_Nobody.Text = Localization.Get(Array.Exists(m_Seen, static shared => shared.MissionInfo.IsActive()) ? "scouts_faster" : "scouts_empty");
        m_Seen = open;
        m_Nobody.SetActive(open.Length == 0);
        m_AttemptsText.Text = $"{Player.GetScoutHelpAttemptsLeft()}/{GameData.Instance.Scout.FreeHelpAttempts}";
    }

    /// <summary>When the dialog is opened again, the finds may be gone because of the player's own victory there, so the text is reset.</summary>
    public override void OnDialogHide()
    {
        m_Seen = [];
        m_Nobody.Text = Localization.Get("scouts_empty");
    }
}

/// <summary>A find of another member as a row: who asks for help, how much is done, and how much time is left.</summary>
public sealed class ScoutSharingItem : ListCell
{
    [FromLayout] Icon m_MissionIcon = null!;
    [FromLayout] Label m_MissionName = null!;
    [FromLayout] Label m_DamageText = null!;
    [FromLayout] Bar m_Progress = null!;
    [FromLayout] PvpAvatarItem m_Avatar = null!;
    [FromLayout] Label m_PlayerName = null!;
    [FromLayout] Countdown m_TimerText = null!;

    ScoutSharedInfo m_Info = null!;

    public void SetInfo(ScoutSharedInfo shared)
    {
        m_Info = shared;
        ScoutMissionInfo mission = shared.MissionInfo;
        m_MissionName.Text = ScoutMissionDialog.NameOf(mission);
        m_MissionIcon.Drawing = ResourcesHelper.GetSprite(DynamicObjectsDataStorage.Instance.GetById(mission.m_MissionData?.DynamicObjectId)?.m_Icon);
        m_DamageText.Text = Localization.Format("scout_progress", mission.Damage);
        m_Progress.Value = mission.Damage / 100;
        m_Avatar.Show(shared.m_PlayerAvatarId, shared.PlayerLevel, shared.m_PlayerPvpRank);
        m_PlayerName.Text = shared.PlayerName;
        m_TimerText.Show(mission.GetTimeToMissionEnd);
    }

    void OnClick()
    {
        if (m_Info.MissionInfo.IsActive()) UIManager.Instance?.GetDialog<ScoutMissionDialog>()?.Show(m_Info);
        else Navigator.Tell("scout_mission_is_over");
    }
}
