namespace Tyrmoria.Entities;

/// <summary>
/// Matches entities that have all components of <see cref="All"/>, at least one of
/// <see cref="Any"/> (unless that is empty), and none of <see cref="None"/>.
/// </summary>
readonly record struct Pattern(ComponentSet All, ComponentSet Any, ComponentSet None)
{
    public ComponentSet Mentioned => All | Any | None;

    public bool Matches(in ComponentSet components) =>
        components.HasAll(All) && !components.HasAny(None) && (Any.IsEmpty || components.HasAny(Any));
}

/// <summary>Describes entities by the components that they hold. Never changes; equal matchers have the same group.</summary>
public sealed class Matcher<TEntity> where TEntity : Entity
{
    internal readonly Pattern Pattern;

    Matcher(Pattern pattern) => Pattern = pattern;

    /// <summary>Matches the entities that hold this one component.</summary>
    public Matcher(int index) : this(new Pattern(ComponentSet.Of(index), default, default)) { }

    public static Matcher<TEntity> AllOf(params ReadOnlySpan<Matcher<TEntity>> matchers) => new(new Pattern(Union(matchers), default, default));
    public static Matcher<TEntity> AnyOf(params ReadOnlySpan<Matcher<TEntity>> matchers) => new(new Pattern(default, Union(matchers), default));

    public Matcher<TEntity> NoneOf(params ReadOnlySpan<Matcher<TEntity>> matchers) => new(Pattern with { None = Pattern.None | Union(matchers) });

    /// <summary>Fires when an entity comes to match; a replaced component counts as coming anew.</summary>
    public Trigger<TEntity> Added() => new(this, GroupEvent.Added);
    /// <summary>Fires when an entity matches no longer; a replaced component counts as leaving too.</summary>
    public Trigger<TEntity> Removed() => new(this, GroupEvent.Removed);
    public Trigger<TEntity> AddedOrRemoved() => new(this, GroupEvent.Added | GroupEvent.Removed);

    static ComponentSet Union(ReadOnlySpan<Matcher<TEntity>> matchers)
    {
        ComponentSet union = default;
        foreach (Matcher<TEntity> matcher in matchers) union |= matcher.Pattern.All | matcher.Pattern.Any;
        return union;
    }
}

[Flags]
public enum GroupEvent { Added = 1, Removed = 2 }

/// <summary>A change that a collector waits for. A bare matcher stands for "added".</summary>
public readonly record struct Trigger<TEntity>(Matcher<TEntity> Matcher, GroupEvent Event) where TEntity : Entity
{
    public static implicit operator Trigger<TEntity>(Matcher<TEntity> matcher) => matcher.Added();
}
