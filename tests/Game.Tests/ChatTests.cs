using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class ChatTests : GameTest
{
    /// <summary>News alone pull nobody away who reads back.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Whoever_says_something_sees_it(bool speaks)
    {
        Preview.Play(Preview.Find("ChatHttpDialog/talk")!, Host);
        Host.Run(1);
        RecyclingList list = Shown<RecyclingList>().Single();
        Assert.True(list is { Share: 1, Farthest: > 300 }, "the chat doesn't begin with what was said last");
        list.ScrollPosition = 0;
        JsonArray told = [new JsonObject
        {
            ["mseq"] = 99, ["subcid"] = PlayerProfile.Instance.ProfileId, ["name"] = "me", ["m"] = "Good morning!", ["cat"] = "2026-05-15T10:00:00Z"
        }];
        if (speaks)
        {
            Shown<TextField>().Single().Text = "Good morning!";
            Shown<Button>().Single(static button => button.Style == ButtonStyle.Go).Click.Raise();
        }
        ScriptedLine.Use(("/chat/fetchCommonMessages", _ => new JsonObject { ["subscribed"] = -1, ["mess"] = told.DeepClone() }),
            ("/chat/listCommonMessages", _ => new JsonObject { ["subscribed"] = -1, ["mess"] = told.DeepClone() }), ("/chat/CommonMessage", static _ => []));
        Assert.True(Host.RunUntil(() => list.Count == 19, 20), "nothing new is heard");
        Host.Run(0.5);
        Assert.Equal(speaks ? 1 : 0, list.Share, 0.01f);
    }
}
