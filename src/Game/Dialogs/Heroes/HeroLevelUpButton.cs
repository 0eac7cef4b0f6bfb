using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tyrmoria.Game;

/// <summary>
/// Raises the hero for as long as it is held, ever faster. The levels hold at once; the server hears of a whole burst when it is
/// over, whatever has ended it.
/// </summary>
public sealed class HeroLevelUpButton : BehaviourOn<Button>, IPointerDownHandler, IPointerUpHandler, IPointerExitHandler, IPointerClickHandler
{
    const float UntilSent = 1;

    /// <summary>This hero has a level more.</summary>
    public static DialogEvent<UnitInfo> OnLevelUpProcessed { get; } = new();

    [FromLayout] Label m_Text = null!;

    UnitInfo? m_Unit;
    int m_LevelUpCounter;
    Routine? m_LevelUpRoutine, m_RequestDelayRoutine;

    float Pause => m_LevelUpCounter >= 10 ? 0.1f : m_LevelUpCounter >= 5 ? 0.25f : 0.5f;

    protected override void OnEnabled()
    {
        Pointers.PressBegan += OnProcessPress;
        BaseDialog.OnDialogShow += OnDialogShow;
        FrameLoop.FocusChanged += OnFocusChanged;
        FrameLoop.Quitting += SendRequest;
    }

    protected override void OnDisabled()
    {
        Pointers.PressBegan -= OnProcessPress;
        BaseDialog.OnDialogShow -= OnDialogShow;
        FrameLoop.FocusChanged -= OnFocusChanged;
        FrameLoop.Quitting -= SendRequest;
        SendRequest();
    }

    public void SetText(string text) => m_Text.Text = text;

    /// <summary>Without the means it can be pressed all the same, and says what is missing.</summary>
    public void SetInviting(bool isInviting) => Home.Style = isInviting ? ButtonStyle.Go : ButtonStyle.Asleep;

    public void SetUnit(UnitInfo hero)
    {
        SendRequest();
        m_Unit = hero;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (m_Unit is not { m_IsAvalable: true } hero) return;
        if (!hero.IsMaxLevel())
        {
            // Levels that still wait to be sent belong to this burst.
            m_RequestDelayRoutine?.Stop();
            m_LevelUpRoutine?.Stop();
            m_LevelUpRoutine = StartRoutine(Hold());
        }
        else if (!hero.IsMaxRank()) Navigator.Current.Open(AcademyFuseDialog.Screen, hero);
    }

    IEnumerator Hold()
    {
        // Whoever presses hears why not, and stays with his hero: the plus beside his gold leads to the shop.
        if (!TryRaise(out string? refusal)) Navigator.Tell(refusal);
        // Whoever holds has had all that there is.
        else do yield return Wait.SteadySeconds(Pause); while (TryRaise(out _));
        SendRequest();
    }

    bool TryRaise([NotNullWhen(false)] out string? refusal)
    {
        if (!HeroTraining.TryRaise(m_Unit!, out refusal)) return false;
        m_LevelUpCounter++;
        OnLevelUpProcessed.Raise(this, m_Unit!);
        return true;
    }

    public void OnPointerUp(PointerEvent pointer) => LetGo();
    public void OnPointerExit(PointerEvent pointer) => LetGo();

    void LetGo()
    {
        m_LevelUpRoutine?.Stop();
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

    void OnProcessPress(SceneObject? hit)
    {
        for (SceneObject? at = hit; at is not null; at = at.Parent)
            if (at == Home) return;
        SendRequest();
    }

    void OnDialogShow(BaseDialog dialog) => SendRequest();

    void OnFocusChanged(bool isFocused)
    {
        if (!isFocused) SendRequest();
    }

    /// <summary>Ends the burst.</summary>
    void SendRequest()
    {
        m_LevelUpRoutine?.Stop();
        m_RequestDelayRoutine?.Stop();
        (int levels, m_LevelUpCounter) = (m_LevelUpCounter, 0);
        if (m_Unit is not null) HeroTraining.Tell(m_Unit, levels);
    }
}
