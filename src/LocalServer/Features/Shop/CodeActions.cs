using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Codes from letters and chats. Each brings a reward, once for each player.</summary>
static class CodeActions
{
    static readonly Lazy<JsonObject> s_Codes = new(static () => ServerSource.Read("codes"));

    [Answers("GESHEFT.GET")]
    public static JsonObject Redeem(ActionContext context)
    {
        string code = AsWritten(string.Concat(context.Payload.Text("code").Where(static sign => !char.IsWhiteSpace(sign))).ToUpperInvariant());
        if (s_Codes.Value[code] is not JsonObject drawer) throw new RefusedException(ErrorCode.NobodyKnowsCode, "nobody knows this code");
        if (drawer.Has("from") && !context.Player.Campaign.IsCompleted(drawer.Text("from"), MissionDifficulty.Normal))
            throw new RefusedException(ErrorCode.CodeComesLater, "the code is not valid yet");
        if (!context.Player.Codes.Used.Add(code)) throw new RefusedException(ErrorCode.CodeIsUsed, "the code was used before");
        Reward reward = new();
        foreach (string words in drawer.Texts("reward")) reward.Add(words, context.Dice);
        JsonObject reply = new() { ["reward"] = reward.Give(context.Player) };
        if (drawer.Has("title")) context.Player.Account.TakeTitles([drawer.Text("title")], reply);
        return reply;
    }

    /// <summary>The original form of a code. Letters contain it translated into the reader's language, and it can be used in only one language.</summary>
    static string AsWritten(string code) =>
        s_Codes.Value.FirstOrDefault(drawer => drawer.Value is JsonObject line && line.Has("also") && line.Texts("also").Contains(code)).Key ?? code;
}

[StoredAs("codes")]
public sealed class CodesState : PlayerPart
{
    public HashSet<string> Used { get; init; } = [];
}

partial class PlayerState { public CodesState Codes => Part<CodesState>(); }
