namespace Tyrmoria.Client;

/// <summary>A lesson: steps that follow one another. A step may add further ones when it is done.</summary>
public abstract partial class TutorialStage(TutorialGroupType m_TutorialGroup)
{
    readonly Queue<TutorialStepBase> m_Steps = new();

    protected void Add(params ReadOnlySpan<TutorialStepBase> steps)
    {
        foreach (TutorialStepBase step in steps) m_Steps.Enqueue(step);
    }

    public TutorialStepBase? GetActiveStep() => m_Steps.TryPeek(out TutorialStepBase? step) ? step : null;
    public bool IsCompleted() => m_Steps.Count == 0;

    /// <summary>The lesson takes place in a battle that the player can neither lose nor leave.</summary>
    public virtual bool ProtectsBattles => false;

    /// <summary>Its battle begins at once, without the player arranging the army.</summary>
    public virtual bool SkipsTactics => false;

    /// <summary>The sector for a hero whom the player picks from the list before a battle; null when the game chooses it.</summary>
    public virtual int? SectorOfPickedHero => null;

    /// <summary>The sector to which the lesson has this hero moved. If the player drags him out of the list, he is put there at once.</summary>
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

    /// <summary>When a battle ends early, the lesson goes on with the step that waits for a dialog to close.</summary>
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
