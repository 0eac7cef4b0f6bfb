using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>Announces a new level of the account. It can be closed as soon as it is all there.</summary>
[ScreenName("LevelUp")]
public sealed class LevelUpDialog : BaseDialog
{
    const float LevelSeconds = 0.45f;

    /// <summary>What people say about it, one after the other.</summary>
    const int Sayings = 12;

    [FromLayout] Label m_CurrentLevel = null!;
    [FromLayout] PlayerAvatar m_AvatarIcon = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Widget m_FadeGroup = null!;
    [FromLayout] Label m_NewsText = null!;
    [FromLayout] EffectView m_Light = null!;

    /// <summary>Seconds in which everything below the level appears.</summary>
    [FromLayout] float? m_DescAnimationTime;

    Action? m_OnHideCallback;

    protected override string OpenSound => "Sounds/UI/sfx_lvlup";

    /// <param name="onHideCallback">what goes on when the player has seen it</param>
    public void Show(Action? onHideCallback)
    {
        m_OnHideCallback = onHideCallback;
        PlayerProfile.Instance.WasLevelUpped = false;
        Show();
    }

    protected internal override void Open(object? what) => Show(what as Action);

    protected override void OnShow()
    {
        base.OnShow();
        m_AvatarIcon.Show(PlayerProfile.Instance.GetPlayerAvatarId());
        m_NameText.Text = PlayerProfile.Instance.PlayerName ?? "";
        m_CurrentLevel.Text = PlayerProfile.Instance.Level.ToString(CultureInfo.InvariantCulture);
        m_NewsText.Text = News(PlayerProfile.Instance.Level);
        m_Light.Play();
        m_CurrentLevel.Scale = new(0.2f);
        m_FadeGroup.Alpha = 0;
        LockDialog();
        new Sequence()
            .Append(m_CurrentLevel.ScaleTo(1, LevelSeconds).WithEase(Ease.OutBack))
            .Append(m_FadeGroup.FadeTo(1, m_DescAnimationTime ?? 0.5f))
            .InRealTime().OwnedBy(Object).OnEnd(UnlockDialog);
    }

    /// <summary>What this level opens or brings, or else what opens next: a place for the next level, or what a mission opens.</summary>
    static string News(int level)
    {
        (int Level, string Name)[] opening = [(GameData.Instance.Tower.AvailableFromLevel, "tower_title"), (GameData.Instance.Scout.RequiredPlayerLevel, "building_scout")];
        if (opening.FirstOrDefault(place => place.Level == level) is { Name: { } now }) return Localization.Format("level_up_opens", Localization.Get(now));
        string words = Localization.Get($"level_up_text_{level % Sayings + 1}");
        if (HasGift(level)) return Localization.Format("level_up_gift", words);
        (int Level, string Name) next = opening.OrderBy(static place => place.Level).FirstOrDefault(place => place.Level > level);
        if (next.Level != level + 1 && Openings.Next() is var (names, mission)) return Localization.Format("level_up_next_mission", words, names, mission);
        return next.Name is null ? words : Localization.Format("level_up_next", words, Localization.Get(next.Name), next.Level);
    }

    static bool HasGift(int level) => QuestsManager.Instance.IsQuestsAvailable()
        && MainQuestsDataStorage.Instance.Records.Any(quest => quest.Goal == QuestGoalMain.GetAccountLevel && quest.Variants.Exists(variant => variant.GoalValue1 == level));

    protected override void OnHide()
    {
        base.OnHide();
        Action? whoWaits = m_OnHideCallback;
        m_OnHideCallback = null;
        whoWaits?.Invoke();
    }
}
