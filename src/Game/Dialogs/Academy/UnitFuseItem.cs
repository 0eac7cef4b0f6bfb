/*
 * Draws one upgrade resource as a card: a hero fills the portrait, a scroll the item cell, and the
 * unused one is hidden. SetupItem sets or hides each part on every call, so a card can be given
 * another resource without leftovers. A click only passes on the resource of the latest SetupItem
 * call.
 */
namespace Tyrmoria.Game;

/// <summary>A hero, or a stack of scrolls, in a list of the academy.</summary>
public sealed class UnitFuseItem : BehaviourOn<Card>
{
    /// <summary>Target: the hero who is improved. Feed: a hero or scroll that is used up for it.</summary>
    public enum CheckMarkState { None = 0, Target = 1, Feed = 2 }

    public static DialogEvent<IAbilityUpgradeResource> OnFuseItemClicked { get; } = new();

    [FromLayout] BaseUnitPortrait m_UnitPortrait = null!;
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Widget m_FeedCheckmark = null!;
    [FromLayout] Widget m_Echo = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_StateText = null!;
    [FromLayout] RedPoint m_UnitNotification = null!;

    IAbilityUpgradeResource m_CurrentScrollResource = null!;

    /// <param name="lockItem">it can't be chosen now</param>
    /// <param name="targetTerm">key of the text that says what happens to the target</param>
    public void SetupItem(IAbilityUpgradeResource resource, bool lockItem, CheckMarkState checkMarkState, bool showNotification, string targetTerm)
    {
        m_CurrentScrollResource = resource;
        UnitInfo? hero = resource as UnitInfo;
        MaterialPlayerItem? scroll = resource as MaterialPlayerItem;
        m_UnitPortrait.Object.SetActive(hero is not null);
        m_ItemCell.Object.SetActive(scroll is not null);
        if (hero is not null) m_UnitPortrait.Setup(hero);
        if (scroll is not null) m_ItemCell.SetupItemContent(null, scroll.m_Data.Id, scroll.Amount);

        m_NameText.Text = resource.GetName();
        m_Echo.SetActive(hero is not null && PlayerProfile.Instance.IsEcho(hero));
        m_FeedCheckmark.SetActive(checkMarkState == CheckMarkState.Feed);
        // A chosen target or feed never looks locked, even with lockItem set; the lock shows only
        // on cards without a mark.
        Home.Look = checkMarkState == CheckMarkState.Target ? CardLook.Chosen
            : lockItem && checkMarkState == CheckMarkState.None ? CardLook.Locked : CardLook.Plain;
        (string? term, string tone) = checkMarkState switch
        {
            CheckMarkState.Target => (targetTerm, "green"),
            CheckMarkState.Feed => ("academy_chosen", "soft"),
            _ => (hero is null || !PlayerProfile.Instance.IsHeroInAnyArmy(hero) ? null
                : PlayerProfile.Instance.IsHeroInArmy(PlayerArmyType.Default, hero.m_DbId!) ? "academy_in_squad" : "academy_in_defence", "soft"),
        };
        // The term is null only for an unmarked scroll or an unmarked hero who is in no army. A
        // mark takes the place of the army text, so a chosen hero's army isn't named.
        m_StateText.SetActive(term is not null);
        if (term is not null) (m_StateText.Text, m_StateText.Tone) = (Localization.Get(term), tone);
        if (showNotification) m_UnitNotification.Show();
        else m_UnitNotification.Hide();
    }

    /// <summary>
    /// Locked cards raise the event too, since lockItem changes only the look; the listener decides
    /// whether the click counts.
    /// </summary>
    void OnItemClick() => OnFuseItemClicked.Raise(this, m_CurrentScrollResource);
}
