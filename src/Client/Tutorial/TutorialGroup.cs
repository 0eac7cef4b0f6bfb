namespace Tyrmoria.Client;

/// <summary>A course of lessons. Each stage is created when its turn comes, from the player's state at that time.</summary>
public abstract class TutorialGroup
{
    TutorialStage? m_TutorialStage;

    protected abstract TutorialStage? CreateStage(int index);
    public abstract TutorialGroupType GetGroupType();

    public static int GetMaxStages(TutorialGroupType group) => group == TutorialGroupType.start_n ? 12 : 0;

    public TutorialStage? GetActiveStage() => m_TutorialStage;

    internal void Start(int stageIndex, bool isSkipped)
    {
        m_TutorialStage?.Leave();
        // The old stage must not hear the events that the new one causes while it is created.
        m_TutorialStage = null;
        m_TutorialStage = isSkipped ? new SkipTutorialStage(GetGroupType()) : CreateStage(stageIndex);
        m_TutorialStage?.TryStartNextStep();
    }

    internal bool IsActiveStageCompleted() => m_TutorialStage?.IsCompleted() ?? true;
}
