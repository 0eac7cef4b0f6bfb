/*
 * Plays the cooking animation while the request for the dish is still running. ShowAlchemy sets up
 * the two cells, starts the Boil routine and then sends the request. The two sides meet in m_Dish
 * and m_Page: the reply fills them, and Boil looks at m_Dish once per frame until there is
 * something to show. Forget resets this state both on showing and on hiding, and OnHide hands a
 * page reward on to the RewardDialog.
 */
using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// The animation of cooking: both ingredients fall into the pot, it boils, and the dish rises out of it.
/// The request runs meanwhile. Its rewards are booked as soon as the reply arrives, and only shown here.
/// </summary>
public sealed class AlchemyFXDialog : BaseDialog
{
    /// <summary>
    /// MeetSeconds is shorter than the move, so the cells vanish on their way: after 0.55 s of the
    /// eased move, about 146 of the 400 units are still left on each side.
    /// </summary>
    const float ItemsStartPositionOffset = 400, ItemsMoveDuration = 1, MeetSeconds = 0.55f;
    const float CommonFXDuration = 1.7f, LegendaryFXDuration = 2.7f, TextFallTime = 0.25f,
        FadeSeconds = 0.5f, LeastRiseSeconds = 0.3f, PotShake = 3, PotDepth = 190;

    [FromLayout] BaseItemCell m_LeftItem = null!;
    [FromLayout] BaseItemCell m_RightItem = null!;
    [FromLayout] RewardsRow m_Result = null!;
    [FromLayout] Icon m_Pot = null!;
    [FromLayout] EffectView m_CommonAlchemyFX = null!;
    [FromLayout] EffectView m_LegendaryAlchemyFX = null!;
    [FromLayout] Widget m_TapAnywhereHint = null!;
    [FromLayout] Label m_NewRewardText = null!;

    AlchemyEventInfo m_EventInfo = null!;
    /// <summary>
    /// m_Dish is null until the reply arrives. m_Page stays null if the reply brought no page
    /// reward.
    /// </summary>
    PaymentResult? m_Dish, m_Page;

    static bool IsLegendary(AlchemyEventCase recipe) => MaterialsDataStorage.Instance.GetById(recipe.ReagentMaterialId)?.Quality == ItemQuality.Legendary;
    public static string PotOf(AlchemyEventCase recipe) => IsLegendary(recipe) ? "i_royal_pot" : "i_big_pot";

    protected override void OnShow()
    {
        base.OnShow();
        // A reply that came after the last hiding has still filled the fields; if they were left
        // so, Boil would take the old dish for the new one.
        Forget();
        m_Result.Object.SetActive(false);
        m_TapAnywhereHint.SetActive(false);
        m_NewRewardText.SetActive(false);
        m_LeftItem.Object.SetActive(true);
        m_RightItem.Object.SetActive(true);
    }

    void Forget()
    {
        StopAllRoutines();
        m_Dish = m_Page = null;
        m_CommonAlchemyFX.Stop();
        m_LegendaryAlchemyFX.Stop();
        m_Pot.Offset = default;
    }

    /// <param name="cooked">called when the ingredients are used up and the points are counted</param>
    public void ShowAlchemy(AlchemyEventCase recipe, AlchemyEventInfo info, Action cooked)
    {
        // Show comes first, because OnShow stops all routines and clears the result; later it
        // would undo the steps below.
        Show();
        m_EventInfo = info;
        m_Pot.Drawing = PotOf(recipe);
        m_LeftItem.SetupItemContent(null, recipe.SourceMaterialId, 0);
        m_RightItem.SetupItemContent(null, recipe.ReagentMaterialId, 0);
        Throw((Widget)m_LeftItem.Object, -ItemsStartPositionOffset);
        Throw((Widget)m_RightItem.Object, ItemsStartPositionOffset);
        Waiting.Lock();
        StartRoutine(Boil(IsLegendary(recipe)));
        info.Create(recipe, (dish, page) =>
        {
            (m_Dish, m_Page) = (dish, page);
            cooked();
        }, () =>
        {
            // Hiding leads to Forget, which stops Boil; otherwise it would go on waiting for a
            // dish.
            Waiting.End("event_unavailable");
            Hide();
        });
    }

    static void Throw(Widget item, float from)
    {
        item.Offset = new Vector2(from, 0);
        Tweens.To(ItemsMoveDuration, () => item.Offset, value => item.Offset = value, default).WithEase(Ease.InOutCubic).OwnedBy(item);
    }

    IEnumerator Boil(bool isLegendary)
    {
        yield return Wait.Seconds(MeetSeconds);
        m_LeftItem.Object.SetActive(false);
        m_RightItem.Object.SetActive(false);
        (isLegendary ? m_LegendaryAlchemyFX : m_CommonAlchemyFX).Play();
        SoundController.Instance?.PlaySound("Sounds/UI/sfx_enhance");
        float left = isLegendary ? LegendaryFXDuration : CommonFXDuration;
        if (m_Dish is null) ShowLoadingIndicator();
        do
        {
            yield return null;
            left -= GameTime.DeltaTime;
        }
        while (m_Dish is null);
        HideLoadingIndicator();
        // The time left may be used up by now. If the reply to a common dish takes 1 s of the
        // boiling, the dish rises for the remaining 0.7 s; after 3 s, left is -1.3, so it rises in
        // 0.3 s and the pot doesn't shake any more.
        ShowDish(m_Dish, MathF.Max(left, LeastRiseSeconds));
        for (; left > 0; left -= GameTime.DeltaTime)
        {
            m_Pot.Offset = new Vector2(MathF.Sin(left * 57), MathF.Sin(left * 43)) * PotShake;
            yield return null;
        }
        m_Pot.Offset = default;
        m_TapAnywhereHint.SetActive(true);
        Waiting.End();
    }

    /// <summary>The dish rises out of the pot for the rest of the boiling time.</summary>
    void ShowDish(PaymentResult dish, float seconds)
    {
        // With no goods, row and text stay hidden, but Boil still goes on to the hint and the
        // unlocking.
        List<LootboxContentItemInfo> goods = dish.GetAll();
        m_Result.Object.SetActive(goods.Count > 0);
        if (goods.Count == 0) return;
        m_Result.Show(goods);
        Widget row = (Widget)m_Result.Object;
        (row.Scale, row.Offset) = (new(0.2f), new Vector2(0, PotDepth));
        row.ScaleTo(1, seconds).WithEase(Ease.InOutCubic).OwnedBy(row);
        Tweens.To(seconds, () => row.Offset, value => row.Offset = value, default).WithEase(Ease.InOutCubic).OwnedBy(row);
        m_NewRewardText.Text = Localization.Get(m_Page is null ? "you_received" : "alchemy_new_reward");
        Fall(m_NewRewardText);
    }

    /// <summary>The text falls from above to a little below its place, then moves back up to it.</summary>
    static void Fall(Label text)
    {
        text.SetActive(true);
        text.Offset = new Vector2(0, -Interface.Size.Y / 3);
        text.Alpha = 0;
        Sequence fall = new();
        // The two moves of 0.25 s follow each other, first to one text height below the place,
        // then back to it. The fade of 0.5 s is inserted at 0 and so spans both.
        fall.Append(Move(text.Measure().Y));
        fall.Append(Move(0));
        fall.Insert(0, text.FadeTo(1, FadeSeconds));
        fall.OwnedBy(text);

        Tween Move(float down) => Tweens.To(TextFallTime, () => text.Offset, value => text.Offset = value, new Vector2(0, down)).WithEase(Ease.OutQuad);
    }

    protected internal override void OnClickAndroidBackButton() => Hide();

    protected override void OnHide()
    {
        base.OnHide();
        // Kept before Forget clears the field. m_EventInfo survives Forget and still gives the
        // points for the subtitle.
        PaymentResult? page = m_Page;
        Forget();
        if (page is not null)
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(page, RewardSource.Alchemy,
                subtitle: Localization.Format("alchemy_reward_for_alchemy_points", m_EventInfo.GetLastReceivedReward()?.RequiredPoints ?? 0));
    }
}
