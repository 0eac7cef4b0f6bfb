namespace Tyrmoria.Battle;

/// <summary>When a player presses the heroes' ultimates.</summary>
public enum UltimateHabit
{
    /// <summary>As soon as they glow, like the automatic battle.</summary>
    AtOnce,

    /// <summary>Presses every ultimate that glows, as fast as people react.</summary>
    Promptly,

    /// <summary>The same, but reacts only after two seconds.</summary>
    Late,

    /// <summary>Promptly, but not against the last two enemies of a stage, so that the next stage begins with full mana.</summary>
    KeptForNextStage,

    /// <summary>In addition, a heal waits until a hero needs it, and a strike until it reaches an enemy.</summary>
    WhenItCounts,

    /// <summary>Looks at the portraits only every ten seconds.</summary>
    Slowly,

    /// <summary>At once, but only in the first stage.</summary>
    InFirstStage,

    Never
}
