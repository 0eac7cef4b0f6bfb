namespace Tyrmoria.Battle;

/// <summary>When somebody presses his heroes' ultimates.</summary>
public enum UltimateHabit
{
    /// <summary>As soon as they glow, like the automatic battle.</summary>
    AtOnce,

    /// <summary>
    /// A heal when somebody needs it, a strike when it reaches somebody, and nothing for the last two of a stage: the next one begins with full mana.
    /// </summary>
    WhenItCounts,

    /// <summary>He looks at them every ten seconds.</summary>
    Slowly,

    /// <summary>At once, but after the first stage no more.</summary>
    InFirstStage,

    Never
}
