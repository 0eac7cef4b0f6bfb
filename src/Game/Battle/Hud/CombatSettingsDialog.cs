using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Pauses the battle where its mode allows that, switches music and sounds, and lets the player give up.</summary>
public sealed class CombatSettingsDialog : BaseDialog
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Button m_MusicButton = null!;
    [FromLayout] Button m_SoundsButton = null!;
    [FromLayout] Button m_RetreatButton = null!;
    [FromLayout] Button m_FriendsButton = null!;
    [FromLayout] Label m_UnavailablePauseHint = null!;
    [FromLayout] Label m_PriceOfRetreat = null!;

    Contexts? _contexts;

    /// <summary>Raised when the dialog is shown or hidden.</summary>
    public static event Action<CombatSettingsDialog>? Toggled;

    public override bool IsAboutGame => true;

    protected override void OnShow()
    {
        base.OnShow();
        Toggled?.Invoke(this);
        _contexts = UIManager.Instance?.BattleContexts;
        RefreshSwitches();
        if (_contexts is null) return;
        m_RetreatButton.SetActive(!_contexts.gameState.isTutorial);
        // A player who begins a second castle, at home or at a friend's, can't reach its
        // settings before learning to fight. So this button leads to the other castle.
        m_FriendsButton.SetActive(_contexts.gameState.isTutorial && (Whereabouts.IsAway || Whereabouts.Others.Count > 0));
        m_FriendsButton.Text = Localization.Get(Whereabouts.IsAway ? "btn_own_castle" : "btn_friends_castle");
        bool canPause = BattleLogic.IsPauseAvailable(_contexts);
        m_TitleText.Text = Localization.Get(canPause ? "battle_pause" : "battle_no_pause");
        m_UnavailablePauseHint.Text = canPause ? Orders(_contexts) : WhyNoPause(_contexts.meta.missionConfig.value.Mode(), TextColors.DarkOrange);
        m_UnavailablePauseHint.SetActive(m_UnavailablePauseHint.Text.Length > 0);
        m_RetreatButton.Tip = m_PriceOfRetreat.Text = BattleOutcome.Of(_contexts).PriceOfRetreat(_contexts);
        // Hidden where a retreat costs nothing: the dialog is then low enough to leave the whole field visible.
        m_PriceOfRetreat.SetActive(m_RetreatButton.ActiveSelf && !(canPause && m_UnavailablePauseHint.ActiveSelf));
        StopFight();
    }

    /// <summary>
    /// Pauses the fight. Between two stages it can be neither paused nor given up, but the dialog opens all the same and pauses the
    /// next stage in its first moment. Otherwise players who see no reaction press again, and the fight goes on without them.
    /// </summary>
    internal void StopFight()
    {
        if (_contexts is not { } battle) return;
        m_RetreatButton.Interactable = battle.gameState.state.Value == BattleState.StageInProgress;
        // The battle is still heard, but from afar.
        if (m_RetreatButton.Interactable && BattleLogic.IsPauseAvailable(battle)) battle.gameState.isPause = Audio.IsBattlePaused = true;
    }

    /// <summary>The hint that portraits can be pressed during the pause. A lesson says itself what to press.</summary>
    static string Orders(Contexts contexts) =>
        contexts.gameState.isTutorial || !BattleLogic.IsAutoBattleChangeAllowed(contexts) ? "" : Localization.Get("battle_pause_orders");

    public static string WhyNoPause(BattleMode mode, TextColors? color = null) => mode switch
    {
        BattleMode.Scout => Hint("scout_pause", color),
        BattleMode.Pvp => Hint("pvp_pause", color),
        BattleMode.Dungeon => Hint("dungeon_pause", color),
        BattleMode.WorldBoss => Hint("world_boss_pause", color),
        BattleMode.Siege => Hint("siege_pause", color),
        BattleMode.Tower => Hint("tower_pause", color),
        _ => "",
    };

    static string Hint(string mode, TextColors? color) => Localization.Format("pause_unavailable_hint",
        color is { } own ? UIHelper.SetTextColor(Localization.Get(mode), own) : Localization.Get(mode));

    protected override void OnHide()
    {
        base.OnHide();
        Toggled?.Invoke(this);
        // The battle may be gone already, if the scene was left while the dialog was open.
        if (_contexts is { gameState.hasState: true } contexts && BattleLogic.IsPauseAvailable(contexts)) contexts.gameState.isPause = false;
        _contexts = null;
    }

    /// <summary>Also called when the whole scene is closed with the dialog open: the next battle must be heard at its usual volume.</summary>
    protected override void OnDisabled() => Audio.IsBattlePaused = false;

    public void OnRetreatClick()
    {
        if (_contexts is not { gameState: { hasState: true, state.Value: BattleState.StageInProgress } game }) return;
        game.isSurrender = true;
        Hide();
    }

    void OnClickFriends()
    {
        if (Whereabouts.IsAway) Whereabouts.Go(null);
        else Whereabouts.GoToFriend();
    }

    public void OnClickMusic()
    {
        LocalGameState.ToggleMusicEnabled();
        RefreshSwitches();
    }

    public void OnClickSounds()
    {
        LocalGameState.ToggleSoundsEnabled();
        // The sound of the press itself was suppressed, because sounds were still off.
        if (LocalGameState.IsSoundsEnabled) SoundController.Instance?.PlayButtonSound(ButtonSoundType.SimpleButton);
        RefreshSwitches();
    }

    void RefreshSwitches()
    {
        Refresh(m_MusicButton, LocalGameState.IsMusicEnabled, "i_music");
        Refresh(m_SoundsButton, LocalGameState.IsSoundsEnabled, "i_sound");
    }

    static void Refresh(Button button, bool isOn, string icon)
    {
        button.Icon = isOn ? icon : icon + "_off";
        button.Style = isOn ? ButtonStyle.Plain : ButtonStyle.Quiet;
    }
}
