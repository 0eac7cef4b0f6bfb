using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>Fetches single texts that are missing in the downloaded and in the shipped files.</summary>
public interface ITextLine
{
    /// <param name="done">each term with its text by locale</param>
    void Fetch(string terms, string locale, Action<JsonObject> done, Action failed);
}
