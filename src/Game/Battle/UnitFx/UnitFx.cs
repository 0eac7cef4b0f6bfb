namespace Tyrmoria.Game;

/// <summary>Shows how often an impact has stacked on the unit: one effect, or a stronger one for each stage.</summary>
sealed class UnitFx(string name)
{
    const string Stage = "stage", Flips = "flipx";

    readonly List<EffectNode> m_Stages = [];

    public string Name => name;

    /// <summary>Returns false when there is nothing to show.</summary>
    public bool Initialize(Node effect, List<Node> flipTransforms)
    {
        bool hasStages = effect.Children is [{ } first, ..] && first.Name.Contains(Stage, StringComparison.Ordinal);
        if (hasStages)
            foreach (SceneObject child in effect.Children) AddStage(child, flipTransforms);
        else AddStage(effect, flipTransforms);
        effect.SetActive(hasStages && m_Stages.Count > 0);
        return m_Stages.Count > 0;
    }

    void AddStage(SceneObject item, List<Node> flipTransforms)
    {
        if (item is not EffectNode stage) return;
        stage.SetActive(false);
        stage.Finished += static over => over.SetActive(false);
        m_Stages.Add(stage);
        AddFlipping(stage, flipTransforms);
    }

    /// <summary>
    /// Collects the nodes that are mirrored with the unit. Only the first one on each branch is needed, because it mirrors everything below it.
    /// </summary>
    static void AddFlipping(Node node, List<Node> flipTransforms)
    {
        if (node.Name.Contains(Flips, StringComparison.Ordinal))
        {
            flipTransforms.Add(node);
            return;
        }
        foreach (SceneObject child in node.Children)
            if (child is Node below) AddFlipping(below, flipTransforms);
    }

    public void Play(int stacks, int maxStacks)
    {
        int wanted = m_Stages.Count == 1 ? 0 : StageOf(stacks, maxStacks, m_Stages.Count);
        for (int i = 0; i < m_Stages.Count; i++) m_Stages[i].SetActive(i == wanted);
    }

    public static int StageOf(int stacks, int maxStacks, int stages) =>
        Math.Clamp((int)MathF.Ceiling((float)stacks * stages / Math.Max(1, maxStacks)) - 1, 0, stages - 1);

    public void Stop()
    {
        foreach (EffectNode stage in m_Stages) stage.SetActive(false);
    }
}
