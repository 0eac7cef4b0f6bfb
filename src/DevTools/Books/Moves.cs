using System.Reflection;

namespace Tyrmoria.DevTools;

/// <summary>
/// What a player can do in one feature. Each public method <c>bool Name(Random dice)</c> of a class like this is a move: it does something that is allowed just
/// now, as the feature's screens would, or returns false. The classes are found by reflection; one file in <c>Books/Moves</c> is all that a feature needs.
/// </summary>
abstract class Moves
{
    /// <summary>Requests what the feature needs at each start, beside the profile.</summary>
    public virtual void Load() { }

    /// <summary>The managers whose state has to agree with the server's, beside the profile.</summary>
    public virtual IEnumerable<object> Books => [];

    /// <summary>Updates everything that is reset each day or grows by itself, so that it is correct at this moment.</summary>
    public virtual void CatchUp() { }

    /// <summary>Lines for the summary at the end.</summary>
    public virtual IEnumerable<string> Tell() => [];

    public static Moves[] All { get; } =
        [.. typeof(Moves).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Moves))).OrderBy(static type => type.Name, StringComparer.Ordinal)
            .Select(static type => (Moves)Activator.CreateInstance(type)!)];

    public IEnumerable<Move> Each() =>
        from method in GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
        where method.ReturnType == typeof(bool) && method.GetParameters() is [{ ParameterType: var dice }] && dice == typeof(Random)
        select new Move(method.Name, method.GetCustomAttribute<OftenAttribute>()?.Weight ?? 10, method.CreateDelegate<Func<Random, bool>>(this));
}

/// <param name="Weight">how often it is tried beside the others; 10 is usual</param>
sealed record Move(string Name, int Weight, Func<Random, bool> Try);

[AttributeUsage(AttributeTargets.Method)]
sealed class OftenAttribute(int weight) : Attribute
{
    public int Weight => weight;
}
