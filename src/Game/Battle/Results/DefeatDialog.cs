using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Shown after a defeat, with hints how to get stronger.</summary>
sealed class DefeatDialog : ResultDialog
{
    /// <summary>
    /// The most cards with hints that fit side by side in a small window, and that fit between the buttons when there is much text above them.
    /// </summary>
    const int MostHints = 5, HintsBetweenButtons = 3;

    const float FullSheetRises = 34;
    const float WordSeconds = 0.5f, FadeSeconds = 0.8f, HintSeconds = 0.05f;

    [FromLayout] Widget m_Sheet = null!;
    [FromLayout] Label m_Word = null!;
    [FromLayout] Label m_DefeatText2 = null!;
    [FromLayout] VictoryPvpReward m_PvpRewardGroup = null!;
    [FromLayout] UnusedUltimatesView m_UnusedUltimates = null!;
    [FromLayout] DefeatReasonView m_Reason = null!;
    [FromLayout] Widget m_Air = null!;
    [FromLayout] Widget m_HintsPack = null!;
    [FromLayout] Label m_Advice = null!;
    [FromLayout] DefeatHint[] m_Hints = null!;
    [FromLayout] EnemyLeftView m_Enemy = null!;
    [FromLayout] ResultFactsRow m_FactsPack = null!;
    [FromLayout] EndBattleDialogButton m_BtnUpLeft = null!;
    [FromLayout] EndBattleDialogButton m_BtnMiddleLeft = null!;
    [FromLayout] EndBattleDialogButton m_BtnBotLeft = null!;
    [FromLayout] EndBattleDialogButton m_BtnUpRight = null!;
    [FromLayout] EndBattleDialogButton m_BtnBotRight = null!;

    protected override EndBattleDialogButton[] Buttons => [m_BtnBotRight, m_BtnBotLeft, m_BtnUpRight, m_BtnMiddleLeft, m_BtnUpLeft];

    protected override string OpenSound => "Sounds/UI/jingle_loose";

    public void Show(ResultScreen result)
    {
        // A player who has retreated wasn't beaten.
        bool isRetreat = UIManager.Instance?.BattleContexts?.gameState.isSurrender == true;
        m_Word.Text = result.Word ?? Localization.Get(isRetreat ? "battle_retreated" : "battle_defeat");
        m_DefeatText2.Text = result.Text;
        m_PvpRewardGroup.UpdateView(result.Gain);
        m_BtnUpLeft.Set(result.UpLeft);
        m_BtnMiddleLeft.Set(result.MiddleLeft);
        m_BtnBotLeft.Set(result.BottomLeft);
        m_BtnUpRight.Set(result.UpRight);
        m_BtnBotRight.Set(result.BottomRight);
        m_UnusedUltimates.Show(UIManager.Instance?.BattleContexts);
        bool isToldWhy = m_UnusedUltimates.Object.ActiveSelf;
        int room = isToldWhy || result.Gain is not null ? HintsBetweenButtons : MostHints, free = room;
        foreach (DefeatHint hint in m_Hints)
            if (hint.ShowIfItHelps(room > 0)) room--;
        m_Enemy.Show(result.Enemy);
        m_Reason.Show(result is { Enemy: null, Facts: [] } ? UIManager.Instance?.BattleContexts : null);
        m_Air.SetActive(!isToldWhy && !m_Reason.Object.ActiveSelf && !m_PvpRewardGroup.Object.ActiveSelf && result.Enemy is null);
        m_HintsPack.SetActive(result.Enemy is null && result.Facts.Length == 0);
        bool hasFreePlace = Reserve.HasFreePlace(UIManager.Instance?.BattleContexts?.meta.missionConfig.value);
        // Unused ultimates and chances come with their own advice. Beside them this one is shown only for a free place, or if there is no card.
        m_Advice.SetActive(!isToldWhy && !m_Reason.HasChances || hasFreePlace || room == free);
        m_Advice.Text = Localization.Get(hasFreePlace ? "defeat_free_place" : "defeat_make_stronger");
        m_FactsPack.Show(result.Facts);
        // The sheet moves up if it would otherwise reach down to the buttons, as it does with five cards below the longest advice.
        m_Sheet.Offset = new(0, (isToldWhy ? result.Facts.Length > 0 : m_Reason.HasChances) ? -FullSheetRises : 0);
        PromoOffersManager.Instance.Rest();
        Show();
        Appear();
        if (result.Reward is { } reward) StartRoutine(ShowReward(reward, result.Source));
    }

    /// <summary>Replaces the button at the upper left, when what it asked for is done.</summary>
    public void Answer(ResultButton upLeft) => m_BtnUpLeft.Set(upLeft);

    /// <summary>Some battles give a reward even when they are lost. The dialog stays locked until the player has seen it.</summary>
    IEnumerator ShowReward(PaymentResult reward, RewardSource source)
    {
        LockDialog();
        try
        {
            yield return Wait.RealSeconds(WordSeconds + FadeSeconds);
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(reward, source);
        }
        finally
        {
            UnlockDialog();
        }
    }

    void Appear()
    {
        m_Word.Scale = new(2);
        m_Word.Alpha = m_DefeatText2.Alpha = m_HintsPack.Alpha = 0;
        m_Word.ScaleTo(1, WordSeconds).WithEase(Ease.OutBack).InRealTime();
        m_Word.FadeTo(1, WordSeconds / 2).InRealTime();
        m_DefeatText2.FadeTo(1, FadeSeconds).After(WordSeconds).InRealTime();
        m_HintsPack.FadeTo(1, FadeSeconds).After(WordSeconds).InRealTime();
        m_FactsPack.FadeIn(FadeSeconds, WordSeconds);
        for (int i = 0; i < Buttons.Length; i++)
            Buttons[i].FlyIn(Buttons[i] == m_BtnBotRight || Buttons[i] == m_BtnUpRight ? 1 : -1, WordSeconds + i * HintSeconds * 2);
    }
}
