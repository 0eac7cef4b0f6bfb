using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>The stages of one course that are still to come, and a button that skips them.</summary>
abstract class TutorialGroupViewBase : Behaviour
{
    [FromLayout] DropDown m_Dropdown = null!;
    [FromLayout] Label m_Title = null!;
    [FromLayout] Button m_ButtonSkip = null!;
    [FromLayout] Button m_SkipAllButton = null!;

    IReadOnlyList<(string Name, Action<TutorialGroupType, Action> Run)> m_Stages = [];
    TutorialTest m_TutorialTest = null!;

    protected abstract TutorialGroupType Group { get; }
    protected abstract IReadOnlyList<(string Name, Action<TutorialGroupType, Action> Run)> CreateStages();

    public void Init(TutorialTest test)
    {
        (m_TutorialTest, m_Stages) = (test, CreateStages());
        UpdateView();
    }

    public void UpdateView()
    {
        int progress = m_TutorialTest.GetGroupProgress(Group);
        bool isCompleted = m_TutorialTest.IsTutorialCompleted(Group);
        m_Title.Text = isCompleted ? $"{Group} - completed" : $"{Group}";
        m_Dropdown.SetOptions(m_Stages.Skip(progress).Select(static stage => stage.Name).Prepend(""));
        m_Dropdown.Value = 0;
        m_Dropdown.Interactable = m_ButtonSkip.Interactable = !isCompleted;
        m_SkipAllButton.Interactable = progress < m_Stages.Count;
    }

    /// <summary>Skips all stages up to the chosen one, and that one as well.</summary>
    void OnClickSkip()
    {
        if (m_Dropdown.Value > 0) Skip(m_TutorialTest.GetGroupProgress(Group) + m_Dropdown.Value);
    }

    void OnSkipAll() => Skip(m_Stages.Count);
    void OnClickPlay() => TutorialTest.Play();

    void Skip(int end)
    {
        m_TutorialTest.Waiting.Hold();
        Next();

        void Next()
        {
            int at = m_TutorialTest.GetGroupProgress(Group);
            if (at < end)
            {
                m_TutorialTest.LogStageStatus($"Skipping stage '{m_Stages[at].Name}'...");
                m_TutorialTest.IncrementTutorialProgress(Group);
                m_Stages[at].Run(Group, Next);
                return;
            }
            m_TutorialTest.Waiting.End();
            m_TutorialTest.LogStageStatus("Completed!");
            UpdateView();
        }
    }
}

sealed class TutorialGroupStartView : TutorialGroupViewBase
{
    protected override TutorialGroupType Group => TutorialGroupType.start_n;
    protected override IReadOnlyList<(string Name, Action<TutorialGroupType, Action> Run)> CreateStages() => Tyrmoria.DevTools.Start.Stages;
}
