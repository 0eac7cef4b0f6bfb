using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>Brings single texts that neither the downloaded nor the shipped ones have.</summary>
public interface ITextLine
{
    /// <param name="done">each term with its text by locale</param>
    void Fetch(string terms, string locale, Action<JsonObject> done, Action failed);
}
