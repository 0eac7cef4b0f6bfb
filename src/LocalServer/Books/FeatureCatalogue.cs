using System.Reflection;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Marks a method that answers an action of the client. The method takes the context and returns the reply.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class AnswersAttribute(string action) : Attribute
{
    public string Action => action;
}

/// <summary>The name under which a part is stored in the players' file. It never changes, even when the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StoredAsAttribute(string name) : Attribute
{
    public string Name => name;
}

public delegate JsonObject ActionHandler(ActionContext context);

/// <summary>
/// What the folders under <c>Features</c> contain: actions, parts of a player and of the world, tables. All of it is found by reflection, so a new feature
/// changes no file of another one.
/// </summary>
static class FeatureCatalogue
{
    static readonly Type[] s_Types = typeof(FeatureCatalogue).Assembly.GetTypes();

    static readonly Dictionary<string, ActionHandler> s_Actions = [];

    // Only static classes are searched: all actions are in them, and searching the others would take time.
    static FeatureCatalogue()
    {
        foreach (Type type in s_Types.Where(static type => type is { IsAbstract: true, IsSealed: true })) Add(type);
    }

    public static IReadOnlyDictionary<string, ActionHandler> Actions => s_Actions;

    public static IReadOnlyList<Type> PlayerParts { get; } = [.. All<PlayerPart>()];

    /// <summary>The parts that override <see cref="PlayerPart.CatchUp"/>. The other parts needn't be read for it.</summary>
    public static IReadOnlyList<Type> PartsThatCatchUp { get; } = [.. PlayerParts.Where(static type =>
        type.GetMethod(nameof(PlayerPart.CatchUp), BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(PlayerPart))];

    public static IReadOnlyList<Tables> Tables { get; } =
        [.. All<Tables>().Select(static type => (Tables)Activator.CreateInstance(type)!)
            .OrderBy(static tables => tables is PlayerTables ? "" : tables.Name, StringComparer.Ordinal)];

    public static string StoredName(Type part) =>
        part.GetCustomAttribute<StoredAsAttribute>()?.Name ?? throw new InvalidOperationException($"{part.Name} needs [StoredAs(\"name\")]");

    static IEnumerable<Type> All<T>() => s_Types.Where(static type => type.IsSubclassOf(typeof(T)) && !type.IsAbstract);

    /// <summary>Adds the actions of a class. Tools also use it, to add actions of their own to the server that they start.</summary>
    public static void Add(Type actions)
    {
        foreach (MethodInfo method in actions.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly))
            foreach (AnswersAttribute answers in method.GetCustomAttributes<AnswersAttribute>())
                s_Actions.Add(answers.Action, method.CreateDelegate<ActionHandler>());
    }
}
