namespace Tyrmoria.Game;

/// <summary>
/// What a reroll has changed, beside what was there before: the player takes one of them. The back key takes the green one. If something else closes it,
/// nothing is decided, and it opens again in the castle.
/// </summary>
public sealed class EquipmentRerollResultDialog : BaseDialog
{
    [FromLayout] Label m_ItemName = null!;
    [FromLayout] AttributesView m_OldAttributes = null!;
    [FromLayout] AttributesView m_Attributes = null!;
    [FromLayout] Button m_OldButton = null!;
    [FromLayout] Button m_NewButton = null!;

    Reroll? m_Reroll;
    bool m_IsWorse;

    /// <summary>The game was closed at this question, or left it in another way. What it is about is paid.</summary>
    public static void TryShowUndecided()
    {
        if (UIManager.Instance is { } screens && !screens.IsAnyDialogShown() && PlayerProfile.Instance is { IsInited: true, Inventory.Undecided: { } reroll })
            screens.GetDialog<EquipmentRerollResultDialog>()?.ShowRerollResult(reroll);
    }

    public void ShowRerollResult(Reroll reroll)
    {
        Show();
        m_Reroll = reroll;
        m_ItemName.Text = Localization.Get(reroll.Item.m_Data!.Name ?? "");
        m_ItemName.Tone = ItemTones.Of(reroll.Item.m_Data.Quality);
        m_OldAttributes.SetItemAttributes(reroll.Before, null);
        m_Attributes.SetItemAttributes(reroll.Item, reroll.Before);
        m_IsWorse = reroll.Item.Attributes.Any(one => one.Value < reroll.Before.GetAttributeValue(one.Type, one.Kind));
        (m_OldButton.Style, m_NewButton.Style) = m_IsWorse ? (ButtonStyle.Go, ButtonStyle.Plain) : (ButtonStyle.Plain, ButtonStyle.Go);
    }

    protected internal override void RequestHideWithAndroidBackButton()
    {
        if (m_IsWorse) OnClickRollbackEnhance();
        else OnClickKeep();
    }

    void OnClickKeep()
    {
        m_Reroll?.Keep();
        Hide();
    }

    void OnClickRollbackEnhance()
    {
        Waiting.Hold();
        m_Reroll!.TakeBack(() =>
        {
            Waiting.End();
            Hide();
        });
    }
}
