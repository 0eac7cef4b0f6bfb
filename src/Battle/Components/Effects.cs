namespace Tyrmoria.Battle;

// A visual effect, or a number that rises over a unit.

/// <summary>The id of the effect's record.</summary>
[Fx]
public sealed class FxDataId : IComponent { public string Value = null!; }

/// <summary>How many impacts share the effect; it fades when the last one goes.</summary>
[Fx]
public sealed class ReferencesComponent : IComponent { public int Count; }

/// <summary>Marks an effect that fades because its last impact has ended.</summary>
[Fx, Event(EventTarget.Self)]
public sealed class StoppedComponent : IComponent;

/// <summary>Several texts on one unit are shown in this order.</summary>
public enum TextType { CriticalDamage, Heal, Damage, Resisted }

[Fx]
public sealed class TextComponent : IComponent
{
    public TextType Type;
    public float Value;
}
