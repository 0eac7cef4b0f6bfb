/*
 * Holds two readers of JSON against the same text: the strict one for server values, which work on
 * a JsonObject, and the generous one for balance values, which work on a JsonElement. A refused
 * value has to end in a JsonReadException from either. A run over damaged texts checks that
 * parsing fails with no other exception.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core.Tests;

public class JsonTests
{
    /// <summary>
    /// The large numbers are 4294967296 plus 5 and its negative: a plain cut to 32 bits would turn
    /// them into a believable 5 and -5.
    /// </summary>
    const string Text = """
        {"five": 5, "fraction": 5.0, "half": 2.5, "odd_half": 3.5, "text": "5", "comma": "1.5", "huge": 4294967301, "low": -4294967301,
         "null": null, "yes": true, "name": "Mira", "list": ["a", 7], "object": {}, "quality": "epic"}
        """;

    static readonly JsonObject s_Server = Helper.ParseJson(Text);
    static readonly JsonElement s_Balance = JsonDocument.Parse(Text).RootElement;

    [Fact]
    public void Server_values_convert_only_where_nothing_is_lost()
    {
        Assert.Equal(5, s_Server.GetInt("five"));
        Assert.Equal(7, s_Server.GetInt("absent", 7));
        // Server amounts beyond the range stop at its ends, whereas the balance reader refuses the
        // same number.
        Assert.Equal((int.MaxValue, int.MinValue), (s_Server.GetInt("huge"), s_Server.GetInt("low")));
        Assert.Equal((1.5f, 1f, 0f, 5f), (s_Server.GetFloat("comma"), s_Server.GetFloat("yes"), s_Server.GetFloat("null"), s_Server.GetFloat("five")));
        // The fallback is for a missing key only; a key that is there with null gives null.
        Assert.Null(s_Server.GetString("null", "x"));
        Assert.Equal("x", s_Server.GetString("absent", "x"));
        Assert.Null(s_Server.Get<JsonArray>("absent"));
        Assert.Equal("a", s_Server.Get<JsonArray>("list")!.GetAt<string>(0));
        Assert.Equal(ItemQuality.Epic, s_Server.GetEnum("quality", ItemQuality.None, true));
        // What code put in reads like what a server sent.
        Assert.Equal((3, 2f), (new JsonObject { ["k"] = 3 }.GetInt("k"), new JsonObject { ["k"] = 2L }.GetFloat("k")));
    }

    /// <summary>
    /// A fallback doesn't rescue a value of the wrong kind: the server's null is refused even with
    /// 0 offered. Even 5.0 is no amount, though nothing would be lost. Each read is only stored
    /// here and runs inside the test.
    /// </summary>
    public static TheoryData<string, Action> Refused => new()
    {
        { "a fraction is no amount", () => s_Server.GetInt("fraction") },
        { "a text is no amount", () => s_Server.GetInt("text") },
        { "null is no amount", () => s_Server.GetInt("null", 0) },
        { "missing", () => s_Server.GetInt("absent") },
        { "a number is no text", () => s_Server.GetString("five", "x") },
        { "a number is no switch", () => s_Server.GetBool("five") },
        { "an object is no list", () => s_Server.Get<JsonArray>("object") },
        { "a name is no number", () => s_Server.GetFloat("name") },
        { "a missing name", () => s_Server.GetEnum("absent", ItemQuality.None, true) },
        { "balance: null is no amount", () => s_Balance.GetInt("null", 7) },
        { "balance: out of range", () => s_Balance.GetInt("huge") },
        { "balance: missing", () => s_Balance.GetFloat("absent") },
        { "balance: a name is no switch", () => s_Balance.GetBool("name") },
        { "cut off", () => Helper.ParseJson("""{"a": 1""") },
        { "a list where an object belongs", () => Helper.ParseJson("[]") },
    };

    /// <summary>
    /// Record.Exception gives null when nothing was thrown, so a value that is accepted fails here
    /// just like one refused with another exception.
    /// </summary>
    [Theory, MemberData(nameof(Refused))]
    public void A_value_of_the_wrong_kind_is_refused(string why, Action read) => Assert.True(Record.Exception(read) is JsonReadException, why);

    [Fact, Slow]
    public void Damaged_texts_fail_in_one_way_only_and_never_in_a_report()
    {
        // A fixed seed brings the same texts in each run, so a failure can be repeated.
        Random dice = new(3);
        string[] pieces = ["{", "}", "[", "]", "\"", ":", ",", "\\u", "\\ud800", "\\", "token", "id", "null", "1e999", "\0", "{\"a\":", "?token="];
        for (int i = 0; i < 20_000; i++)
        {
            string text = Text;
            for (int cuts = dice.Next(1, 4); cuts > 0; cuts--)
            {
                int at = dice.Next(text.Length);
                // Puts a piece in place of zero to two characters. Math.Min keeps the end inside
                // the text when the cut is at its last character.
                text = text[..at] + pieces[dice.Next(pieces.Length)] + text[Math.Min(text.Length, at + dice.Next(3))..];
            }
            // Stands outside the try, as redaction must cope with any text without throwing at
            // all.
            Redaction.Text(text, isLogin: true);
            // What could be parsed has to be writable again; only the reader's own exception is
            // let through.
            try { Helper.WriteJson(Helper.ParseJson(text)); }
            catch (JsonReadException) { }
        }
    }

    [Fact]
    public void Balance_values_are_read_generously()
    {
        // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
        Assert.Equal((2, 4, 5, 1), (s_Balance.GetInt("half"), s_Balance.GetInt("odd_half"), s_Balance.GetInt("text"), s_Balance.GetInt("yes")));
        Assert.Equal((1.5f, 2.5), (s_Balance.GetFloat("comma"), s_Balance.GetDouble("half")));
        Assert.True(s_Balance.GetBool("five") && s_Balance.GetBool("absent", true));
        Assert.Equal(("5", "Mira", null, "x"),
            (s_Balance.GetString("five", ""), s_Balance.GetString("name", ""), s_Balance.GetString("null", "x"), s_Balance.GetString("absent", "x")));
    }

    /// <summary>
    /// Numbers count too, with spaces around them, but only if a member has that value: 3 gives
    /// Rare, while 42 falls back to None.
    /// </summary>
    [Theory]
    [InlineData("epic", true, ItemQuality.Epic)]
    [InlineData("epic", false, ItemQuality.None)]
    [InlineData(" 3 ", false, ItemQuality.Rare)]
    [InlineData("42", false, ItemQuality.None)]
    [InlineData("", false, ItemQuality.None)]
    [InlineData(null, false, ItemQuality.None)]
    public void An_enumeration_takes_declared_members_only(string? text, bool ignoreCase, ItemQuality expected) =>
        Assert.Equal(expected, Helper.ParseEnum(text, ItemQuality.None, ignoreCase));
}
