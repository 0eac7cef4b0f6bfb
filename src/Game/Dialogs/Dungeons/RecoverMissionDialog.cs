namespace Tyrmoria.Game;

/// <summary>Asks at the start of the game whether the player wants to continue a fight that was interrupted.</summary>
sealed class RecoverMissionDialog : BaseDialog
{
    [FromLayout] Label m_MissionDataText = null!;

    Action<bool>? m_OnHideCallback;

    /// <param name="callback">gets whether the player continues the fight</param>
    public void ShowInterruptedDungeon(InterruptedDungeon dungeon, Action<bool> callback)
    {
        string name = dungeon.Level.GetMissionData()?.GetNameLocalised(MissionDifficulty.Normal) ?? "";
        Ask(Localization.Format("continue_dungeon_text", Green(name), Green(dungeon.Stage.ToString(System.Globalization.CultureInfo.InvariantCulture))),
            callback);
    }

    /// <param name="callback">gets whether the player continues the fight</param>
    public void ShowInterruptedSiege(EpisodeData episode, Action<bool> callback) =>
        Ask(Localization.Format("continue_siege_text", Green(Localization.Get(episode.Name ?? ""))), callback);

    static string Green(string text) => UIHelper.SetTextColor(text, TextColors.DarkGreen);

    void Ask(string question, Action<bool> callback)
    {
        Show();
        m_OnHideCallback = callback;
        m_MissionDataText.Text = question;
    }

    void OnClickContinue() => Answer(true);
    void OnClickCancel() => Answer(false);

    void Answer(bool goesOn)
    {
        Action<bool>? callback = m_OnHideCallback;
        m_OnHideCallback = null;
        Hide();
        callback?.Invoke(goesOn);
    }

    /// <summary>
    /// The back key continues the fight, so that it isn't lost by mistake. The player can still leave the battlefield, and keeps what was earned.
    /// </summary>
    protected internal override void OnClickAndroidBackButton() => OnClickContinue();
}
