using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// Shows a story dialogue, one line after the other. A press ends the running animation; if there is none, it shows the whole line, or leads to the next one.
/// </summary>
public sealed partial class StoryDialogueDialog : BaseDialog
{
    const string StoryDialogTweenId = "storyDialogTweenId";

    /// <summary>The distance of the skip button from the middle. It is on the side opposite to the speaker and his name.</summary>
    const float SkipFromMiddle = 500;

    /// <summary>The text moves up if it would cover its topic, but only so far that the speaker's head stays in the window.</summary>
    const float BarHeight = 216, HighestLift = 150;

    const float m_SlideTimeSide = 0.5f, m_SlideTimeBottom = 0.3f, m_SlideTimeShadow = 0.45f,
        m_TextAnimationDelay = 0.01f, Settle = 0.1f, Overshoot = 14, Beckon = 0.4f;

    [FromLayout] StoryPortrait m_LeftPortrait = null!;
    [FromLayout] StoryPortrait m_RightPortrait = null!;
    [FromLayout] StoryShadow m_ShadowTop = null!;
    [FromLayout] StoryShadow m_ShadowBottom = null!;
    [FromLayout] Box m_Speech = null!;
    [FromLayout] Box m_StoryBar = null!;
    [FromLayout] Button m_Skip = null!;
    [FromLayout] Ribbon m_NamePlate = null!;
    [FromLayout] Label m_Text = null!;
    [FromLayout] Icon m_Next = null!;

    Routine? m_Telling;
    bool m_IsNextWanted;
    bool m_IsOnLeftSide;
    Func<SKRect?>? m_Topic;

    /// <summary>The area of the topic, or null if there is none or it can't be seen.</summary>
    public SKRect? Topic => m_Topic?.Invoke();

    /// <summary>The player has ended the dialogue by pressing its topic.</summary>
    public bool IsTopicPressed { get; private set; }

    /// <param name="topic">returns the area of what the dialogue is about, in units of the interface; called in each frame</param>
    public void Show(StoryDialogueData? data, Func<SKRect?>? topic = null)
    {
        if (IsShown()) Hide();
        Show();
        Home.LayoutNow();
        IsTopicPressed = false;
        m_Topic = m_ShadowTop.Spared = m_ShadowBottom.Spared = topic;
        m_LeftPortrait.Clear();
        m_RightPortrait.Clear();
        m_Text.Text = "";
        SetTitle("");
        m_Next.SetActive(false);
        m_Telling = StartRoutine(Tell(data));
    }

    public void SetTitle(string name)
    {
        m_NamePlate.Caption.Text = name;
        m_NamePlate.SetActive(name.Length > 0);
    }

    /// <summary>Places the speaker and the text so that they don't cover the topic.</summary>
    void TakeSide(StoryDialogueData line)
    {
        m_IsOnLeftSide = Topic is { } thing ? thing.MidX > Interface.Size.X / 2 : line.IsUnitOnLeftSide;
        // A single line needs no skip button, because any press ends it.
        m_Skip.SetActive(StoryDialoguesDataStorage.Instance.GetById(line.NextDialogueId) is not null);
        m_Skip.Offset = new Vector2((m_IsOnLeftSide ? 1 : -1) * SkipFromMiddle, 0);
        m_Speech.Offset = Topic is { } topic && topic.Bottom > Interface.Size.Y - BarHeight
            ? new Vector2(0, -Math.Min(HighestLift, Interface.Size.Y - topic.Top)) : default;
    }

    IEnumerator Tell(StoryDialogueData? line)
    {
        if (line is not null) TakeSide(line);
        yield return Open().Ended;
        for (; line is not null; line = StoryDialoguesDataStorage.Instance.GetById(line.NextDialogueId))
        {
            TakeSide(line);
            yield return MakeRoom(line).Ended;
            yield return BringIn(line).Ended;
            yield return Type(line);
            m_IsNextWanted = false;
            m_Next.SetActive(true);
            Tween beckoning = Tweens.To(Beckon, () => m_Next.Offset, value => m_Next.Offset = value, new Vector2(7, 0))
                .WithEase(Ease.InOutSine).OwnedBy(m_Next).InRealTime().Endless();
            yield return Wait.Until(() => m_IsNextWanted);
            beckoning.Kill();
            m_Next.SetActive(false);
        }
        yield return Close().Ended;
        Hide();
    }

    StoryPortrait Seat => m_IsOnLeftSide ? m_LeftPortrait : m_RightPortrait;
    StoryPortrait Opposite => m_IsOnLeftSide ? m_RightPortrait : m_LeftPortrait;

    /// <summary>Removes another unit from the speaker's place, and the speaker himself if he was on the other side.</summary>
    Sequence MakeRoom(StoryDialogueData line)
    {
        Sequence leaving = NewSequence();
        if (Seat is { UnitId: not null } seat && seat.UnitId != line.m_UnitId) leaving.Join(seat.Disappear(m_SlideTimeSide));
        if (Opposite is { UnitId: not null } opposite && opposite.UnitId == line.m_UnitId) leaving.Join(opposite.Disappear(m_SlideTimeSide));
        return leaving;
    }

    Sequence BringIn(StoryDialogueData line)
    {
        Sequence coming = NewSequence();
        (StoryPortrait seat, StoryPortrait opposite) = (Seat, Opposite);
        m_Text.Text = "";
        if (seat.UnitId != line.m_UnitId) coming.Join(seat.Appear(line.m_UnitId, m_SlideTimeSide));
        else if (!seat.IsActive) coming.Join(seat.Light(true, m_SlideTimeSide));
        seat.IsStay = line.StayOnScene;
        if (opposite is { UnitId: not null, IsActive: true })
            coming.Join(opposite.IsStay ? opposite.Light(false, m_SlideTimeSide) : opposite.Disappear(m_SlideTimeSide));
        SetTitle(line.GetUnitName() is { } name ? Localization.Get(name) : "");
        float side = m_IsOnLeftSide ? -1 : 1;
        coming.Join(Tweens.To(m_SlideTimeSide / 2, () => m_NamePlate.Offset, value => m_NamePlate.Offset = value,
            new Vector2(side * (m_StoryBar.Size.X / 2 - 220), 0)).WithEase(Ease.OutQuint));
        return coming;
    }

    IEnumerator Type(StoryDialogueData line)
    {
        m_Text.VisibleCharacters = 0;
        m_Text.Text = line.Text is { } term ? Localization.Get(term) : "";
        for (float seconds = 0; m_Text.VisibleCharacters < m_Text.CharacterCount; seconds += GameTime.UnscaledDeltaTime)
        {
            m_Text.VisibleCharacters = Math.Max(m_Text.VisibleCharacters, (int)(seconds / m_TextAnimationDelay));
            yield return null;
        }
    }

    Sequence Open()
    {
        m_StoryBar.Offset = BelowTheScreen;
        return NewSequence().Join(m_ShadowTop.Grow(0, 1, m_SlideTimeShadow)).Join(m_ShadowBottom.Grow(0, 1, m_SlideTimeShadow))
            .Append(MoveBar(new Vector2(0, -Overshoot), m_SlideTimeBottom, Ease.OutQuad)).Append(MoveBar(default, Settle, Ease.InOutQuad));
    }

    Sequence Close()
    {
        Sequence closing = NewSequence();
        foreach (StoryPortrait portrait in (ReadOnlySpan<StoryPortrait>)[m_LeftPortrait, m_RightPortrait])
            if (portrait.UnitId is not null) closing.Join(portrait.Disappear(m_SlideTimeSide));
        return closing.Append(MoveBar(BelowTheScreen, m_SlideTimeBottom, Ease.InQuad))
            .Join(m_ShadowTop.Grow(1, 0, m_SlideTimeShadow)).Join(m_ShadowBottom.Grow(1, 0, m_SlideTimeShadow));
    }

    Vector2 BelowTheScreen => new(0, m_StoryBar.Size.Y + 80);

    Tween MoveBar(Vector2 to, float seconds, Ease ease) => Tweens.To(seconds, () => m_StoryBar.Offset, value => m_StoryBar.Offset = value, to).WithEase(ease);

    /// <summary>Runs in real time, because the battle behind the dialogue may be paused.</summary>
    Sequence NewSequence() => new Sequence().WithId(StoryDialogTweenId).OwnedBy(Home).InRealTime();

    /// <summary>A player who presses the topic or begins to drag it has read enough: the dialogue closes, and the press reaches the topic.</summary>
    [Listens(typeof(Pointers), nameof(Pointers.PressBegan))]
    void OnPress(SceneObject? hit) => OnPress(hit, Interface.ToUnits(InputState.PointerPosition));

    /// <summary>Handles a key that stands for a press on this object. Does nothing if the dialogue has another topic.</summary>
    public void PressTopic(SceneObject thing)
    {
        if (IsShown() && TutorialTargets.AreaOf(thing) is { } area) OnPress(Pointers.At(new(area.MidX, area.MidY)), new(area.MidX, area.MidY));
    }

    void OnPress(SceneObject? hit, Vector2 at)
    {
        if (hit is null || hit == m_Skip || hit.GetInParents<StoryDialogueDialog>() != this || Topic?.Contains(at.X, at.Y) != true) return;
        IsTopicPressed = true;
        Hide();
    }

    /// <summary>Called for a press on the text, or for the key that stands for it.</summary>
    public void OnClickNext()
    {
        if (Tweens.IsRunning(StoryDialogTweenId)) Tweens.Complete(StoryDialogTweenId);
        else if (m_Text.VisibleCharacters < m_Text.CharacterCount) m_Text.VisibleCharacters = int.MaxValue;
        else m_IsNextWanted = true;
    }

    void OnClickSkip() => Hide();

    protected internal override void OnClickAndroidBackButton() => OnClickSkip();

    protected override void OnHide()
    {
        base.OnHide();
        m_Telling?.Stop();
        Tweens.Kill(StoryDialogTweenId);
        TutorialManager.Instance.UpdateStep(TutorialStepType.ShowStoryDialogue);
    }
}
