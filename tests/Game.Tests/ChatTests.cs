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

    /// <summary>Half a sentence had been lost before the line had the keys.</summary>
    [Fact]
    public void Whoever_opens_the_chat_or_another_tab_writes_at_once_and_Esc_still_leads_back()
    {
        Preview.Play(Preview.Find("ChatHttpDialog/talk")!, Host);
        Host.Run(1);
        Write("Hello, ");
        Shown<Tab>().Last().Click.Raise();
        Host.Run(0.5);
        Write("soup!");
        Assert.Equal("Hello, soup!", Shown<TextField>().Single().Text);
        Shown<TextField>().Single().Text = "";
        InputState.PressKey(Key.Escape);
        Host.Run(0.5);
        Assert.False(UIManager.Instance!.IsDialogShown<ChatHttpDialog>());

        void Write(string words)
        {
            InputState.Type(words);
            Host.Run(0.1);
        }
    }
}
