namespace Tyrmoria.Battle;

// A visual effect, or a number that rises over a unit.

/// <summary>The id of the effect's record.</summary>
[Fx]
public sealed class FxDataId : IComponent { public string Value = null!; }

/// <summary>How many impacts share the effect; it fades when the last one goes.</summary>
[Fx]
public sealed class ReferencesComponent : IComponent { public int Count; }

/// <summary>Fades: its last impact has gone.</summary>
[Fx, Event(EventTarget.Self)]
public sealed class StoppedComponent : IComponent;

/// <summary>In the order in which several texts on one unit are shown.</summary>
public enum TextType { CriticalDamage, Heal, Damage, Resisted }

[Fx]
public sealed class TextComponent : IComponent
{
    public TextType Type;
    public float Value;
}
