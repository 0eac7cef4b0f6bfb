namespace Tyrmoria.Core;

/// <summary>Puts several texts together, with the punctuation of the player's language.</summary>
public static partial class UIHelper
{
    /// <summary>"Osric, Wil, Saril"</summary>
    public static string List(IEnumerable<string> things) =>
        things.Aggregate("", static (list, thing) => list.Length == 0 ? thing : Localization.Format("list_of_two", list, thing));

    /// <summary>"Storage: 200"</summary>
    public static string NameAndValue(string name, string value) => Localization.Format("name_and_value", name, value);
}
