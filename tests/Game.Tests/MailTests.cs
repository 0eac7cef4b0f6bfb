/*
 * Plays the mailbox from the player's side while scripted replies stand in for the server. Each
 * test builds a scene with a UIManager, enters the sample player, sets the replies and only then
 * shows the mailbox, and Host.Run gives requests and dialogs time to finish before anything is
 * checked. Some replies read local variables at the moment they are asked, so a test changes what
 * the server says by changing a local. The letters end up in the shared MailManager, from which
 * MailDialog and MailOpenDialog are filled.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class MailTests : GameTest
{
    /// <summary>
    /// How many letters the first list holds; one more than this is what makes an older or a newer
    /// letter in the tests below.
    /// </summary>
    const int Page = 20;

    /// <summary>
    /// A letter already read and without a star, whose one possible gift is gold; with 0 there is
    /// nothing to claim. Whoever needs a chest or a star sets it on the returned object.
    /// </summary>
    static JsonObject Letter(int seq, string reference, int gold) => new()
    {
        ["id"] = $"{seq}", ["type"] = "System", ["reference_id"] = reference, ["seq"] = seq,
        ["created_at"] = "2026-05-10T16:00:00Z", ["readed"] = true, ["saved"] = false,
        ["gold"] = gold, ["crystals"] = 0, ["materials"] = new JsonArray(), ["equipments"] = new JsonArray(),
    };

    /// <summary>The mailbox would look empty, and nobody can scroll in an empty list.</summary>
    [Fact]
    public void After_all_gifts_are_claimed_the_older_letters_come_by_themselves()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter();
        // 21 letters in all, though the first list brings 20, so one is left below.
        int total = Page + 1;
        // A question without "seq" gets letters 2 to 21 with 5 gold each; one with "seq" asks for
        // what is older and gets letter 1, which has no gift.
        ScriptedLine line = ScriptedLine.Use(
            ("MAIL.LIST", static asked => new JsonObject
            {
                ["mail"] = asked.ContainsKey("seq") ? new JsonArray(Letter(1, "letter_supper", 0))
                    : [.. Enumerable.Range(2, Page).Select(static seq => Letter(seq, "mail_pvp_daily_reward", 5))]
            }),
            ("MAIL.COUNT", _ => new JsonObject { ["unread"] = 0, ["total"] = total }),
            ("MAIL.REWARD.ALL", _ =>
            {
                // MAIL.COUNT reads the same variable, so a count after the claim speaks of the one
                // letter that is left.
                total = 1;
                return new JsonObject
                {
                    ["reward"] = new JsonObject { ["gold"] = 5 * Page, ["crystals"] = 0, ["materials"] = new JsonArray(), ["equipment"] = new JsonArray() }
                };
            }));
        MailManager.Instance.Reset();
        // The total has to arrive before the mailbox is shown, hence the short run between the
        // two.
        MailManager.Instance.UpdateUnreadCounter(force: true);
        Host.Run(0.2);
        MailDialog mailbox = UIManager.Instance!.GetDialog<MailDialog>()!;
        mailbox.Show();
        Host.Run(0.5);
        Assert.Equal(Page, mailbox.ScrollData.Count);
        Shown<Button>().Single(static button => button.Text == Localization.Get("btn_claim_all")).Click.Raise();
        Host.Run(1);
        // The 20 claimed letters have gone and the older one has come, though nobody has scrolled.
        Assert.Equal("letter_supper", Assert.Single(mailbox.ScrollData).ReferenceId);
        // Once each: whoever has heard that there is nothing below asks no more.
        Assert.Equal(2, line.Sent.Count(static action => action == "MAIL.LIST"));
        Assert.Empty(Complaints);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_chest_of_a_letter_is_opened_before_the_players_eyes(bool hasStar)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter();
        // No gold, so the chest set on the next line is the only gift.
        JsonObject letter = Letter(1, "mail_pvp_daily_reward", 0);
        (letter["lootbox_id"], letter["saved"]) = (LootboxesDataStorage.Instance.Records.First().Id, hasStar);
        // A JSON node can have only one parent, so each reply needs its own copy of the letter; a
        // second list around the same node would throw.
        ScriptedLine.Use(("MAIL.LIST", _ => new JsonObject { ["mail"] = new JsonArray(letter.DeepClone()) }), ("MAIL.REWARD", static _ => new JsonObject
        {
            ["lootbox"] = new JsonObject { ["gold"] = 50, ["crystals"] = 0, ["materials"] = new JsonArray(), ["equipment"] = new JsonArray() }
        }));
        UIManager.Instance!.GetDialog<MailDialog>()!.Show();
        Host.Run(0.5);
        // The letter is taken from what the manager has loaded, which is why the mailbox had to be
        // shown first.
        UIManager.Instance.GetDialog<MailOpenDialog>()!.Show([.. MailManager.Instance.GetMailContent().Values], 0);
        Host.Run(0.5);
        // One with a star stays.
        Assert.Equal(hasStar, !Shown<Label>().Any(static label => label.Text == Localization.Get("mail_goes")));
        Shown<Widget>().Single(static widget => widget.Name == "ButtonClaim").Click.Raise();
        Host.Run(0.3);
        // Only a chest inside the reward dialog counts, not one that another dialog shows.
        Assert.Contains(Shown<Widget>(), static widget => widget.Name == "Lootbox" && widget.GetInParents<RewardDialog>() is not null);
        // And still says what it was for.
        Assert.Equal(hasStar ? ["For your league in the Arena, once a day."] : [],
            MailManager.Instance.GetMailContent().Values.Select(static kept => kept.Reason));
    }

    /// <summary>Each midnight the Arena writes to whoever has fought there.</summary>
    [Fact]
    public void Whoever_leaves_the_mailbox_open_overnight_finds_the_letters_of_the_day()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        FakeTimeProvider clock = new(new DateTimeOffset(2026, 5, 14, 18, 20, 0, TimeSpan.Zero));
        ServerTime.Clock = clock;
        // The clock is static, so it has to go back to the system's even when a check fails, or
        // later tests would run on a day in May.
        try
        {
            SamplePlayer.Enter();
            int letters = Page;
            ScriptedLine line = ScriptedLine.Use(("MAIL.COUNT", _ => new JsonObject { ["unread"] = 0, ["total"] = letters }), ("MAIL.LIST",
                _ => new JsonObject { ["mail"] = new JsonArray([.. Enumerable.Range(1, letters).Select(static seq => Letter(seq, "letter_supper", 0))]) }));
            MailManager.Instance.Reset();
            MailDialog mailbox = UIManager.Instance!.GetDialog<MailDialog>()!;
            mailbox.Show();
            Host.Run(2);
            // The server has a 21st letter from here on, but the mailbox may not show it before
            // the day changes.
            letters++;
            // Whoever only closes another page finds the mailbox as it was.
            GameHelperDialog above = UIManager.Instance.GetDialog<GameHelperDialog>()!;
            above.Show(GameHelperMechanic.Heroes);
            Host.Run(0.5);
            above.Hide();
            Host.Run(0.5);
            Assert.Equal(Page, mailbox.ScrollData.Count);

            RecyclingList list = Shown<RecyclingList>().Single();
            list.ScrollPosition = 300;
            // 18:20 and 5 hours 48 minutes make 00:08 UTC of the next day, just past midnight.
            clock.Advance(TimeSpan.FromHours(5.8));
            Host.Run(3);
            // The new letter is there, the list stays where it was scrolled to, and the reload has
            // left no lock behind.
            Assert.Equal((Page + 1, 300, false), (mailbox.ScrollData.Count, list.ScrollPosition, mailbox.IsLocked()));
            // One list for the opening and one for midnight; closing the page above has asked for
            // none.
            Assert.Equal(2, line.Sent.Count(static action => action == "MAIL.LIST"));
        }
        finally { ServerTime.Clock = TimeProvider.System; }
    }

    /// <summary>An empty chest would look like a theft.</summary>
    [Fact]
    public void Gifts_that_have_lain_there_for_too_long_are_told_of_and_not_shown()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter();
        // The letter still promises 5 gold while the claim brings nothing at all, as with gifts
        // that have run out.
        ScriptedLine.Use(("MAIL.LIST", static _ => new JsonObject { ["mail"] = new JsonArray(Letter(1, "mail_pvp_daily_reward", 5)) }),
            ("MAIL.COUNT", static _ => new JsonObject { ["unread"] = 0, ["total"] = 0 }), ("MAIL.REWARD.ALL", static _ => new JsonObject
            {
                ["reward"] = new JsonObject { ["gold"] = 0, ["crystals"] = 0, ["materials"] = new JsonArray(), ["equipment"] = new JsonArray() }
            }));
        MailManager.Instance.Reset();
        UIManager.Instance!.GetDialog<MailDialog>()!.Show();
        Host.Run(0.5);
        Shown<Button>().Single(static button => button.Text == Localization.Get("btn_claim_all")).Click.Raise();
        Host.Run(0.5);
        Assert.False(UIManager.Instance.IsDialogShown<RewardDialog>());
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("mail_collect_error"));
    }
}
