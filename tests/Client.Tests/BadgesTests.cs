using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

public class BadgesTests : PlayerTest
{
    static readonly List<string> s_Told = [];
    static UINotificationsManager Badges => UINotificationsManager.Instance;

    public BadgesTests() : base(("NOTIFICATIONS.CREATE", static payload => Tell("new", payload)), ("NOTIFICATIONS.DELETE", static payload => Tell("seen", payload)))
    {
        s_Told.Clear();
        Badges.Reset();
    }

    static JsonObject Tell(string what, JsonObject payload)
    {
        s_Told.Add($"{what} {payload["type"]} {string.Join(' ', payload["ids"]!.AsArray())}");
        return [];
    }

    static void Load(string kind, params ReadOnlySpan<string> ids)
    {
        JsonArray list = [];
        foreach (string id in ids) list.Add(id);
        Badges.Init(new JsonObject { [kind] = list });
    }

    [Fact]
    public void The_server_forgets_what_the_player_has_no_more()
    {
        // Souls count while they suffice for their hero: 20 of hour do, 17 of odrin don't.
        Load("NewSouls", "soul_hour", "soul_odrin");
        Load("NewHeroes", "hero-muga", "hero-long-gone");
        Load("NewEquipment", "item-longstep", "item-sold");
        Load("NewAvatars", "avatar_moon", "borrik", "avatar_dragon");
        Answer();
        Assert.Equal(["seen  item-sold", "seen  avatar_dragon", "seen  soul_odrin", "seen  hero-long-gone"], s_Told);
        Assert.Equal((true, true, false), (Badges.IsNewHero("hero-muga"), Badges.IsNewAvatar("borrik"), Badges.HasNotification(UINotificationType.NewSouls, "soul_odrin")));
    }

    [Fact]
    public void Changes_of_a_frame_are_told_together_and_what_was_seen_at_once_not_at_all()
    {
        UnitInfo hero = Player.GetHero("hero-muga")!;
        Badges.AddNewHeroNotification("hero-muga");
        Badges.RemoveNewUnitNotification(hero);
        Answer();
        Assert.Empty(s_Told);

        Badges.AddNewHeroNotification("hero-muga");
        Badges.AddNewHeroNotification("hero-sikka");
        Answer();
        Badges.ClearNewHeroesNotifications();
        Answer();
        Assert.Equal(["new NewHeroes hero-muga hero-sikka", "seen  hero-muga hero-sikka"], s_Told);
    }

    [Fact]
    public void An_item_seen_in_a_list_keeps_its_mark_until_it_is_touched()
    {
        Load("NewEquipment", "item-longstep", "item-embersplitter");
        Badges.MarkEquipmentAsShown("item-longstep");
        Answer();
        Assert.Equal((true, "seen  item-longstep"), (Badges.IsNewEquipment("item-longstep"), Assert.Single(s_Told)));
        Badges.RemoveNewEquipmentNotification("item-longstep");
        Assert.False(Badges.IsNewEquipment("item-longstep"));
        Answer();
        Assert.Single(s_Told);
    }

    [Fact]
    public void Marks_without_a_list_follow_from_the_player()
    {
        Player.IdleGrindInfo.UpdateInfo(new() { ["recent_collect_timestamp"] = "2026-05-14T12:35:00Z" });
        Assert.Equal((false, true, true), (Badges.HasGrindNotification(), Badges.HasMapNotification(), Badges.NeedShowSoulStoneNotification()));
        Badges.MarkMapShown();
        Assert.False(Badges.HasMapNotification());
        Clock.Advance(TimeSpan.FromHours(8));
        Assert.Equal((true, true), (Badges.HasGrindNotification(), Badges.HasMapNotification()));

        Badges.NotifyNewHeroCanRankUp();
        Assert.True(Badges.HasHeroRankUpNotification());
        Badges.MarkHeroCanRankUpShown();
        Assert.False(Badges.HasHeroRankUpNotification());
    }
}
