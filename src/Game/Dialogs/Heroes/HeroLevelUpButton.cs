using System.Collections;

namespace Tyrmoria.Game;

/// <summary>
/// Raises the hero for as long as it is held, ever faster. The levels hold at once; the server hears of a whole burst when it is
/// over, whatever has ended it.
/// </summary>
public sealed partial class HeroLevelUpButton : BehaviourOn<Button>, IPointerUpHandler, IPointerExitHandler, IPointerClickHandler
{
    const float UntilSent = 1;

    /// <summary>This hero has a level more.</summary>
    public static DialogEvent<UnitInfo> OnLevelUpProcessed { get; } = new();

    [FromLayout] Label m_Text = null!;

    UnitInfo? m_Unit;
    int m_LevelUpCounter;
    Routine? m_RequestDelayRoutine;

    Repeater Holding => Repeater.Of(Home);

    protected override void OnCreated() => Holding.Pause = _ => m_LevelUpCounter >= 10 ? 0.1f : m_LevelUpCounter >= 5 ? 0.25f : 0.5f;

    protected override void OnDisabled() => SendRequest();

    public void SetText(string text) => m_Text.Text = text;

    /// <summary>Without the means it can be pressed all the same, and says what is missing.</summary>
    public void SetInviting(bool isInviting) => Home.Style = isInviting ? ButtonStyle.Go : ButtonStyle.Asleep;

    public void SetUnit(UnitInfo hero)
    {
        SendRequest();
        m_Unit = hero;
    }

    void OnHold()
    {
        if (m_Unit is not { m_IsAvalable: true } hero) return;
        // Levels that still wait to be sent belong to this burst.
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
            // The player hears why not, and stays with his hero: the plus beside his gold leads to the shop.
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

    /// <summary>A lesson goes on with the click, and takes along what was sent until then.</summary>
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
