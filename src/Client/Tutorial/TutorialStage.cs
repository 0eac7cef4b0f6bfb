namespace Tyrmoria.Client;

/// <summary>A lesson: steps that wait for each other. What a step leads to is added when it is done.</summary>
public abstract partial class TutorialStage(TutorialGroupType m_TutorialGroup)
{
    readonly Queue<TutorialStepBase> m_Steps = new();

    protected void Add(params ReadOnlySpan<TutorialStepBase> steps)
    {
        foreach (TutorialStepBase step in steps) m_Steps.Enqueue(step);
    }

    public TutorialStepBase? GetActiveStep() => m_Steps.TryPeek(out TutorialStepBase? step) ? step : null;
    public bool IsCompleted() => m_Steps.Count == 0;

    /// <summary>It teaches in a battle, which can't be lost, and the player can't leave it.</summary>
    public virtual bool ProtectsBattles => false;

    /// <summary>Its battle begins at once, without the player arranging the army.</summary>
    public virtual bool SkipsTactics => false;

    /// <summary>Where a hero stands that the player picks from the list before a battle; none: where the game likes.</summary>
    public virtual int? SectorOfPickedHero => null;

    /// <summary>Where the lesson has him moved from there. Whoever carries him out of the list puts him there at once.</summary>
    public virtual int? SectorOfCarriedHero => null;

    internal void TryStartNextStep()
    {
        while (m_Steps.TryPeek(out TutorialStepBase? step))
        {
            if (step.IsValidForStart())
            {
                step.Begin();
                return;
            }
            step.PassOver();
            m_Steps.Dequeue();
        }
    }

    internal void UpdateStep(TutorialStepType stepType)
    {
        if (GetActiveStep() is not { } step || !step.Hears(stepType) || !step.PerformStep()) return;
        m_Steps.Dequeue();
        TryStartNextStep();
    }

    /// <summary>A battle that ends early goes on with whatever waits for a dialog to close.</summary>
    internal void SkipToDialog()
    {
        if (GetActiveStep()?.GetStepType() == TutorialStepType.CloseDialog) return;
        while (GetActiveStep() is { } next && next.GetStepType() != TutorialStepType.CloseDialog)
        {
            next.Leave();
            m_Steps.Dequeue();
        }
        TryStartNextStep();
    }

    internal void Leave() => GetActiveStep()?.Leave();
}
