using System.Collections;

namespace Tyrmoria.Game;

/// <summary>
/// Raises the hero's level for as long as it is held, ever faster. New levels apply at once.
/// They are sent to the server in one request when the series ends, for whatever reason.
/// </summary>
public sealed partial class HeroLevelUpButton : BehaviourOn<Button>, IPointerUpHandler, IPointerExitHandler, IPointerClickHandler
{
    const float UntilSent = 1;

    /// <summary>The hero has gained a level.</summary>
    public static DialogEvent<UnitInfo> OnLevelUpProcessed { get; } = new();

    [FromLayout] Label m_Text = null!;

    UnitInfo? m_Unit;
    int m_LevelUpCounter;
    Routine? m_RequestDelayRoutine;

    Repeater Holding => Repeater.Of(Home);

    protected override void OnCreated() => Holding.Pause = _ => m_LevelUpCounter >= 10 ? 0.1f : m_LevelUpCounter >= 5 ? 0.25f : 0.5f;

    protected override void OnDisabled() => SendRequest();

    public void SetText(string text) => m_Text.Text = text;

    /// <summary>Without enough gold or dust the button can still be pressed, and tells what is missing.</summary>
    public void SetInviting(bool isInviting) => Home.Style = isInviting ? ButtonStyle.Go : ButtonStyle.Asleep;

    public void SetUnit(UnitInfo hero)
    {
        SendRequest();
        m_Unit = hero;
    }

    void OnHold()
    {
        if (m_Unit is not { m_IsAvalable: true } hero) return;
        // Levels that weren't sent yet are sent together with those of this press.
        m_RequestDelayRoutine?.Stop();
        bool isFirst = Holding.Times == 0;
        if (isFirst && hero.IsMaxLevel() && !hero.IsMaxRank()) Navigator.Current.Open(AcademyFuseDialog.Screen, hero);
        else if (HeroTraining.TryRaise(hero, out string? refusal))
        {
            m_LevelUpCounter++;
            OnLevelUpProcessed.Raise(this, hero);
        }
        else
        {
            // Only a notice with the reason, so that the player stays at the hero: the plus beside the gold leads to the shop.
            Navigator.Tell(refusal);
            SendRequest();
        }
    }

    public void OnPointerUp(PointerEvent pointer) => LetGo();
    public void OnPointerExit(PointerEvent pointer) => LetGo();

    void LetGo()
    {
        m_RequestDelayRoutine?.Stop();
        if (m_LevelUpCounter > 0) m_RequestDelayRoutine = StartRoutine(SendLater());
    }

    /// <summary>In a lesson, the click completes the step, and its report includes only what was sent before. So the levels are sent at once.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (TutorialManager.Instance.IsActive()) SendRequest();
    }

    IEnumerator SendLater()
    {
        yield return Wait.Seconds(UntilSent);
        SendRequest();
    }

    [Listens(typeof(Pointers), nameof(Pointers.PressBegan))]
    void OnProcessPress(SceneObject? hit)
    {
        for (SceneObject? at = hit; at is not null; at = at.Parent)
            if (at == Home) return;
        SendRequest();
    }

    [Listens(typeof(FrameLoop), nameof(FrameLoop.FocusChanged))]
    void OnFocusChanged(bool isFocused)
    {
        if (!isFocused) SendRequest();
    }

    /// <summary>Ends a series of levels and sends them as one call.</summary>
    [Listens(typeof(FrameLoop), nameof(FrameLoop.Quitting))]
    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogShow))]
    [Listens(typeof(QuestsManager), nameof(QuestsManager.OnStepsWanted))]
    void SendRequest()
    {
        Holding.Stop();
        m_RequestDelayRoutine?.Stop();
        (int levels, m_LevelUpCounter) = (m_LevelUpCounter, 0);
        if (levels > 0) FirstHelp.Know(GameHelperMechanic.Heroes);
        if (m_Unit is not null) HeroTraining.Tell(m_Unit, levels);
    }
}
