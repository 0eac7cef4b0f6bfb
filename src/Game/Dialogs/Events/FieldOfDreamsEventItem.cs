using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// A slab of the garden. When the player hits it with a hammer, it trembles until the reply tells what
/// lies below; then it bursts. The reward is booked by then, even if the animation is interrupted.
/// </summary>
public sealed class FieldOfDreamsEventItem : Behaviour
{
    const float LoadingIndicatorShowDelay = 3, SwingSeconds = 0.16f, Raised = -70, Tremble = 2.5f;

    /// <summary>Drawings of the slabs, each with a different sign.</summary>
    static readonly string[] s_Slabs = ["i_slab_leaf", "i_slab_sun", "i_slab_snail"];

    /// <summary>Raised when a slot has been opened and its reward is visible.</summary>
    public static DialogEvent<FieldOfDreamsSlotInfo> OnItemOpen { get; } = new();

    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Icon m_NotOpenedSprite = null!;
    [FromLayout] Icon m_Hammer = null!;
    [FromLayout] EffectView m_IdleFX = null!;
    [FromLayout] EffectView m_ActivateFX = null!;

    FieldOfDreamsEventInfo m_CurrentEventInfo = null!;
    FieldOfDreamsSlotInfo m_SlotInfo = null!;
    PaymentResult? m_Found;

    static EventsDialog Dialog => UIManager.Instance!.GetDialog<EventsDialog>()!;
    bool IsOpened => m_SlotInfo.RewardInfo is not null;

    public void InitItem(int slotNum, FieldOfDreamsEventInfo info)
    {
        Rest();
        m_CurrentEventInfo = info;
        m_SlotInfo = info.GetSlotInfo(slotNum) ?? new(slotNum, null);
        // Neighbours, also those above each other, are never alike.
        m_NotOpenedSprite.Drawing = s_Slabs[(slotNum + slotNum / 5 * 2) % s_Slabs.Length];
        SetupItemView();
    }

    void SetupItemView()
    {
        m_NotOpenedSprite.SetActive(!IsOpened);
        m_ItemCell.Object.SetActive(IsOpened);
        if (m_SlotInfo.RewardInfo is { } reward) EventRewardPanel.Show(reward, m_ItemCell);
    }

    internal void OnClickItem()
    {
        if (IsOpened) return;
        if (!m_CurrentEventInfo.TryUseHammer())
        {
            Navigator.Tell("no_event_hammers");
            return;
        }
        Rest();
        Dialog.Waiting.Lock();
        StartRoutine(Reveal());
        m_CurrentEventInfo.BreakSlot(m_SlotInfo, found =>
        {
            m_Found = found;
            // If the view was hidden before the reply arrived, the routine that would show the reward has been stopped.
            if (!Object.ActiveInTree) ShowFound();
        }, () =>
        {
            Rest();
            Dialog.Waiting.End("event_unavailable");
        });
    }

    IEnumerator Reveal()
    {
        m_Hammer.SetActive(true);
        m_Hammer.Rotation = Raised;
        Tweens.To(SwingSeconds, () => m_Hammer.Rotation, value => m_Hammer.Rotation = value, 0).WithEase(Ease.InQuad).InRealTime().OwnedBy(m_Hammer);
        yield return Wait.RealSeconds(SwingSeconds);
        SoundController.Instance?.PlaySound("Sounds/UI/base_construction");
        m_IdleFX.Play();

        double patience = GameTime.RealtimeSinceStartup + LoadingIndicatorShowDelay;
        while (m_Found is null)
        {
            if (GameTime.RealtimeSinceStartup > patience) Dialog.ShowLoadingIndicator();
            m_NotOpenedSprite.Offset =
                new Vector2(MathF.Sin((float)(GameTime.RealtimeSinceStartup % 10) * 61), MathF.Sin((float)(GameTime.RealtimeSinceStartup % 10) * 47)) * Tremble;
            yield return null;
        }
        Dialog.HideLoadingIndicator();

        m_IdleFX.Stop();
        m_ActivateFX.Play();
        SoundController.Instance?.PlaySound("Sounds/UI/Lootbox/lootbox_open");
        m_Hammer.SetActive(false);
        m_NotOpenedSprite.Offset = default;
        SetupItemView();
        OnItemOpen.Raise(this, m_SlotInfo);
        do yield return null; while (m_ActivateFX.IsPlaying && !InputState.AnyPressBegan);
        Dialog.Waiting.End();
        ShowFound();
    }

    void ShowFound()
    {
        if (m_Found is not { } found) return;
        m_Found = null;
        UIManager.Instance?.GetDialog<RewardDialog>()?.Show(found, RewardSource.FieldOfDreams);
    }

    void Rest()
    {
        StopAllRoutines();
        m_IdleFX.Stop();
        m_ActivateFX.Stop();
        m_Hammer.SetActive(false);
        m_NotOpenedSprite.Offset = default;
    }

    /// <summary>When the view is hidden, the dialog must not stay locked, and a reward that hasn't been shown yet is shown now.</summary>
    protected override void OnDisabled()
    {
        Rest();
        Object.GetInParents<EventsDialog>()?.Waiting.End();
        if (UIManager.Instance?.IsDialogShown<EventsDialog>() == true) ShowFound();
    }
}
