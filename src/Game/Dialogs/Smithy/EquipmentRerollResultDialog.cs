namespace Tyrmoria.Game;

/// <summary>
/// The result of a reroll beside the former attributes: the player keeps one of the two. The button of the one that makes a hero stronger is green. The
/// back key chooses that one, or the new one if both are equal. If the dialog closes in another way, nothing is decided, and it opens again in the castle.
/// </summary>
public sealed class EquipmentRerollResultDialog : BaseDialog
{
    [FromLayout] Label m_ItemName = null!;
    [FromLayout] AttributesView m_OldAttributes = null!;
    [FromLayout] AttributesView m_Attributes = null!;
    [FromLayout] AttributeLine m_OldPower = null!;
    [FromLayout] AttributeLine m_NewPower = null!;
    [FromLayout] Button m_OldButton = null!;
    [FromLayout] Button m_NewButton = null!;

    Reroll? m_Reroll;

    /// <summary>The difference in rounded power; below 0 the old attribute was better.</summary>
    double m_Gain;

    /// <summary>Asks again if the player has left the game without a decision: the reroll is paid already.</summary>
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
        ShowPower(reroll);
        m_OldButton.Style = m_Gain < 0 ? ButtonStyle.Go : ButtonStyle.Plain;
        m_NewButton.Style = m_Gain > 0 ? ButtonStyle.Go : ButtonStyle.Plain;
    }

    /// <summary>Two different attributes can be compared only by what they make of a hero.</summary>
    void ShowPower(Reroll reroll)
    {
        m_Gain = 0;
        UnitInfo? hero = HeroOutfit.FindJudge(reroll.Item, reroll.Before);
        m_OldPower.Object.SetActive(hero is not null);
        m_NewPower.Object.SetActive(hero is not null);
        if (hero is null) return;
        float before = hero.GetPowerWith(reroll.Before);
        m_Gain = Math.Round(hero.GetPowerWith(reroll.Item)) - Math.Round(before);
        m_OldPower.ShowPower(hero, reroll.Before, before);
        m_NewPower.ShowPower(hero, reroll.Item, before);
    }

    protected internal override void RequestHideWithAndroidBackButton()
    {
        if (m_Gain < 0) OnClickRollbackEnhance();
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
