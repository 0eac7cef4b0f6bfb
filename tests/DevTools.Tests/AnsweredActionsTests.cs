using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using Tyrmoria.Client;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools.Tests;

/// <summary>The client's actions beside the server's, letter by letter.</summary>
public partial class AnsweredActionsTests
{
    /// <summary>Asked for by the client and not answered yet. Whoever answers one takes it out; a feature without a line is complete.</summary>
    static readonly string[] s_ToCome =
    [
        "GENERATE.LINK.CODE", "PROFILE.ARCHIVE", "PROFILE.UNZIP", "PROFILE.ZIP",
    ];

    /// <summary>Other servers of the game have partners; this one has none, and the client doesn't ask it.</summary>
    static readonly string[] s_Elsewhere = ["GESHEFT.GET.HUAWEI"];

    [Fact]
    public void Client_and_server_call_all_actions_by_the_same_names()
    {
        string[] asked = [.. NamesIn(typeof(GameRequest).Assembly.Location).Order(StringComparer.Ordinal)], answered = [.. GameServer.Actions];
        Assert.Empty(answered.Except(asked));
        Assert.Equal(s_ToCome.Concat(s_Elsewhere).Order(StringComparer.Ordinal), asked.Except(answered));
    }

    /// <summary>Every text in the program that has the form of an action's name.</summary>
    static IEnumerable<string> NamesIn(string program)
    {
        using PEReader file = new(File.OpenRead(program));
        MetadataReader texts = file.GetMetadataReader();
        HashSet<string> names = [];
        UserStringHandle at = MetadataTokens.UserStringHandle(0);
        while (!(at = texts.GetNextHandle(at)).IsNil)
            if (texts.GetUserString(at) is var text && ActionName().IsMatch(text)) names.Add(text);
        return names;
    }

    [GeneratedRegex(@"^[A-Z_]+(\.[A-Z_]+)+$")]
    private static partial Regex ActionName();
}
