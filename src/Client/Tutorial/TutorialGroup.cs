namespace Tyrmoria.Client;

/// <summary>A course of lessons. It makes each stage when its turn comes, from what is true of the player then.</summary>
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
        // Whatever the new one opens or closes while it is made is no news for the old one.
        m_TutorialStage = null;
        m_TutorialStage = isSkipped ? new SkipTutorialStage(GetGroupType()) : CreateStage(stageIndex);
        m_TutorialStage?.TryStartNextStep();
    }

    internal bool IsActiveStageCompleted() => m_TutorialStage?.IsCompleted() ?? true;
}
