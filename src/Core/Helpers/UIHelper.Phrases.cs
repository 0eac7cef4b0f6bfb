namespace Tyrmoria.Core;

/// <summary>What the program puts together from several texts: each language has its own signs between them.</summary>
public static partial class UIHelper
{
    /// <summary>"Osric, Wil, Saril"</summary>
    public static string List(IEnumerable<string> things) =>
        things.Aggregate("", static (list, thing) => list.Length == 0 ? thing : Localization.Format("list_of_two", list, thing));

    /// <summary>"Storage: 200"</summary>
    public static string NameAndValue(string name, string value) => Localization.Format("name_and_value", name, value);
}
