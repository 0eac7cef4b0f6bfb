using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Six objects of which one at a time is shown: the more health is missing, the later one.</summary>
static class WoundSteps
{
    public const int Count = 6;

    static readonly float[] s_Limits = [0.852f, 0.71f, 0.568f, 0.426f, 0.284f, 0.142f];

    /// <summary>-1 for a unit that is nearly unhurt.</summary>
    public static int IndexOf(float healthShare) => Array.FindLastIndex(s_Limits, limit => healthShare <= limit);

    public static void Show(SceneObject[] steps, UnitEntity unit, float health)
    {
        if (unit.IsAlive()) Show(steps, IndexOf(health / unit.maxHealth.Value));
    }

    public static void Show(SceneObject[] steps, int index)
    {
        for (int i = 0; i < steps.Length; i++) steps[i].SetActive(i == index);
    }
}
