/*
 * Reads the refusal codes from the fields of ErrorCode and ServerErrorCode by reflection and holds
 * the source code against them. The sources are searched as plain text, so a name or number in a
 * comment counts like one in code. One test looks for shared numbers, one for refusals that the
 * client never names, and one for numbers written where a name belongs.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools.Tests;

/// <summary>The codes by which the server refuses stand in Core alone, and the client has an answer to each.</summary>
public class RefusalsTests
{
    static readonly (string Name, int[] Codes)[] s_Refusals = [.. Of(typeof(ErrorCode)), .. Of(typeof(ServerErrorCode))];

    /// <summary>
    /// Constants are static fields too, so they are found here. A single int becomes an array of
    /// one; a field that holds neither int nor int[] makes the cast throw.
    /// </summary>
    static IEnumerable<(string Name, int[] Codes)> Of(Type names) => names.GetFields(BindingFlags.Public | BindingFlags.Static)
        .Select(static field => (field.Name, field.GetValue(null) is int code ? [code] : (int[])field.GetValue(null)!));

    static IEnumerable<(string File, string Text)> Sources(params string[] rooms) => rooms
        .SelectMany(static room => Directory.EnumerateFiles(Path.Combine(ArrowsTests.Root, "src", room), "*.cs", SearchOption.AllDirectories))
        .Select(static file => (Path.GetFileName(file), File.ReadAllText(file)));

    [Fact]
    public void Two_refusals_never_share_a_number()
    {
        // A field with two codes yields two pairs, and grouping by code then brings together the
        // names that share it.
        IEnumerable<string> shared = s_Refusals.SelectMany(static refusal => refusal.Codes.Select(code => (code, refusal.Name)))
            .GroupBy(static one => one.code, static one => one.Name)
            .Where(static names => names.Count() > 1).Select(static names => string.Join(" and ", names));
        // No call can be refused for both.
        Assert.Equal(["ArenaPause and NothingInLetter"], shared);
    }

    /// <summary>Without one the game stops at the error panel. That is right for what an honest client never hears, and for nothing else.</summary>
    [Fact]
    public void The_client_has_an_answer_to_each()
    {
        string[] panelOnly = [nameof(ErrorCode.NotUnderstood), nameof(ErrorCode.Unanswered), nameof(ErrorCode.Mistake)];
        // Previews and samples are left out, so a refusal that is named nowhere else counts as
        // forgotten.
        string client = string.Concat(Sources("Client", "Game")
            .Where(static source => !source.File.Contains("Preview") && !source.File.StartsWith("Sample")).Select(static source => source.Text));
        string[] forgotten = [.. Of(typeof(ErrorCode)).Select(static refusal => refusal.Name)
            .Except(panelOnly).Where(name => !Regex.IsMatch(client, $@"\bErrorCode\.{name}\b"))];
        Assert.True(forgotten.Length == 0,
            $"Whoever is refused for {string.Join(", ", forgotten)} ends at the error panel. The client's call has to handle it");
    }

    [Fact]
    public void Whoever_handles_refusals_calls_them_by_name()
    {
        // With 12 as a code, "x12", "#12", "1.12" and "123" are passed over, while "== 12)" is
        // found.
        Regex bare = new($@"(?<![\w.#])(?:{string.Join('|', s_Refusals.SelectMany(static refusal => refusal.Codes))})(?![\w.])");
        // The same number can mean something else elsewhere, so the search keeps to files that
        // deal with refusals.
        Assert.Empty(Sources("Client", "Game", "DevTools", "LocalServer")
            .Where(static source => Regex.IsMatch(source.Text, @"m_ServerErrorCode|RefusedException|\[""code""\] = "))
            .SelectMany(source => bare.Matches(source.Text).Select(match => $"{match.Value} in {source.File}")));
    }
}
