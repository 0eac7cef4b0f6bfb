using Microsoft.Extensions.Time.Testing;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Friends from outside: nothing of them where nobody knows any, and all the way to a friendly fight where somebody does.</summary>
public sealed class SocialTests : GameTest
{
    readonly UIManager m_Manager;

    public SocialTests()
    {
        Node scene = new("scene");
        m_Manager = scene.Add(new UIManager(scene));
    }

    public override void Dispose()
    {
        ServerTime.Clock = TimeProvider.System;
        FacebookManager.Instance.Network = null;
        ReferralHelper.Service = null;
        ReferralHelper.IsFromPartner = false;
        base.Dispose();
    }

    void Click(string text)
    {
        Button button = Assert.Single(Shown<Button>().Where(button => button.Text == text).Take(1));
        button.Click.Raise();
        Host.Run(0.5);
    }

    [Fact]
    public void Whoever_links_an_account_finds_friends_and_can_fight_them()
    {
        SampleFriends.Enter();
        ReferralHelper.Service = null;
        m_Manager.ShowDialog(typeof(SocialDialog));
        Host.Run();
        // Nobody knows whom the player has invited: there is only one page.
        Assert.Single(Shown<Tab>());
        Click("Link account");
        Click("Allow");
        Assert.Equal(3, Shown<Widget>().Count(static widget => widget.Get<FriendListItem>() is not null));
        // Who has come furthest stands first.
        Assert.Equal("Henrietta of the Long Road",
            Shown<Label>().Where(static label => label.Name == "NameText").MinBy(static label => label.WorldBox.Top)!.Text);
        Click("Friendly fight");
        Assert.True(m_Manager.IsDialogShown<PvpOpponentInfoDialog>());
        Assert.False(m_Manager.GetDialog<SocialDialog>()!.IsLocked());
        Assert.Equal([], Complaints.Where(static text => !text.Contains("signing key")));
    }

    [Fact]
    public void Whoever_has_no_friends_yet_finds_where_to_invite_them()
    {
        SocialDialog.Register();
        Assert.True(Navigator.Current.CanOpen("Social"));
        Navigator.Current.Open("Social");
        Host.Run(0.5);
        Assert.IsType<FriendsServerDialog>(m_Manager.GetTopDialog());
    }

    [Fact]
    public void Whoever_comes_back_from_a_friend_goes_on_at_the_same_place()
    {
        SampleFriends.Enter(isLinked: true, friends: 30);
        ReferralHelper.Service = null;
        Host.Run(0.5);
        m_Manager.ShowDialog(typeof(SocialDialog));
        Host.Run(0.5);
        RecyclingList list = Shown<RecyclingList>().Single();
        Assert.True(IsToldWhereTheyAre());
        list.ScrollPosition = 400;
        Host.Run(0.2);
        Shown<Widget>().First(static widget => widget.Name == "PlayerAvatar").Click.Raise();
        Host.Run(0.5);
        Assert.IsType<ProfileCardDialog>(m_Manager.GetTopDialog());
        // Whoever looks for a duel looks at the friend.
        Shown<Button>().Single(static button => button.Name == "Duel").Click.Raise();
        Host.Run(0.5);
        Assert.IsType<PvpOpponentInfoDialog>(m_Manager.GetTopDialog()).Hide();
        Host.Run(0.5);
        Assert.Equal(400, list.ScrollPosition);

        // What was heard some minutes ago doesn't tell where they are now.
        ServerTime.Clock = new FakeTimeProvider(ServerTime.DeviceUtcNow + TimeSpan.FromMinutes(5));
        m_Manager.GetTopDialog()!.Hide();
        Host.Run(0.5);
        m_Manager.ShowDialog(typeof(SocialDialog));
        Host.Run(0.5);
        Assert.False(IsToldWhereTheyAre());

        static bool IsToldWhereTheyAre() => Shown<Label>().Any(static label => label.Name == "OnlineStatusText");
    }

    /// <summary>Else the game would go on showing the friends of somebody who has another castle.</summary>
    [Theory, InlineData(AuthMode.Facebook, false), InlineData(AuthMode.Google, true)]
    public void Whoever_stays_in_the_old_castle_leaves_the_network_that_knows_another(AuthMode mode, bool isStillThere)
    {
        SampleFriends.Enter(isLinked: true);
        List<bool> answers = [];
        ChoseProgressDialog question = m_Manager.GetDialog<ChoseProgressDialog>()!;
        question.Show(mode, null, answers.Add);
        question.OnClickAndroidBackButton();
        Assert.Equal([false], answers);
        Assert.Equal(isStillThere, FacebookManager.Instance.IsLoggedIn());
    }

    [Fact]
    public void A_reward_for_a_friends_level_is_taken_once()
    {
        SampleFriends.Enter();
        // The player has seen today what invitations bring.
        UINotificationsManager.TakeReferralsPromo();
        int gold = PlayerProfile.Instance.Gold;
        m_Manager.ShowDialog(typeof(SocialDialog));
        Host.Run(0.5);
        Widget[] rewards = [.. Shown<Widget>().Where(static widget => widget.Get<ReferralLevelRewardItem>() is not null)];
        // The third of the friend with the highest level waits; a second press only tells what it was.
        rewards[2].Click.Raise();
        Host.Run(0.5);
        rewards[2].Click.Raise();
        Host.Run(0.5);
        Assert.Equal(gold + 2000, PlayerProfile.Instance.Gold);
    }

    [Fact]
    public void The_chest_of_a_partner_is_given_once_whoever_closes_it()
    {
        SampleFriends.Enter();
        ReferralPromoDialog.TryShowPartnerReward();
        Assert.False(m_Manager.IsAnyDialogShown());
        ReferralHelper.IsFromPartner = true;
        ReferralPromoDialog.TryShowPartnerReward();
        Host.Run(0.5);
        int crystals = PlayerProfile.Instance.Gems;
        Assert.IsType<ReferralPromoDialog>(m_Manager.GetTopDialog()).RequestHideWithAndroidBackButton();
        Assert.True(Host.RunUntil(() => m_Manager.IsDialogShown<RewardDialog>(), 5), string.Join("\n", Complaints));
        Assert.Equal(crystals + 50, PlayerProfile.Instance.Gems);
        Assert.False(ReferralHelper.IsHuaweiRewardPending());
    }
}
