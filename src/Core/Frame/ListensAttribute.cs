namespace Tyrmoria.Core;

/// <summary>
/// This method of a <see cref="Behaviour"/> is called by an event, for as long as the behaviour is active and enabled:
/// <c>[Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGoldAmountChanged))]</c>. The build writes the += and the -=
/// into the other half of the class, which is therefore <c>partial</c>. A method without parameters may listen to every event.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ListensAttribute : Attribute
{
    /// <param name="source">the class that has the event</param>
    /// <param name="path">the event's name; for an event of an object, the static members that lead to the object come first</param>
    public ListensAttribute(Type source, params string[] path) { }
}
