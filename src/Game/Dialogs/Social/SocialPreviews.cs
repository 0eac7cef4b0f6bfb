/*
 * Stages the social dialogs with invented data. SampleFriends acts as social network, referral
 * service and identity source at once; Enter installs it in the managers, supplies the server's
 * answers and fills the reward tables. The Preview classes describe the states to look at. They
 * call Enter before they open a dialog, because SocialDialog chooses its tabs by the services that
 * are present.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>An invented network of friends, and an invented service that knows who was invited: a desktop has neither.</summary>
sealed class SampleFriends(int friends, int invited) : ISocialNetwork, IReferralService, IIdentitySource
{
    /// <summary>
    /// Used in a circle by index modulo length, so index 4 is Rosie again. The entries cover
    /// awkward cases: a name with markup, a long name, and two people without a guild, for whom the
    /// friends' list shows a dash.
    /// </summary>
    static readonly (string Name, string Avatar, int Level, string Guild, string Seen)[] s_People =
    [
        ("Rosie", "maren", 31, "Spare Chairs", "2026-05-14T18:19:40Z"), ("<i>Uncle Tam</i>", "avatar_teapot", 12, "", "2026-05-14T15:02:00Z"),
        ("Henrietta of the Long Road", "saril", 44, "Night Owls", "2026-05-14T18:19:50Z"), ("Pim", "avatar_owl", 3, "", "2026-05-02T09:00:00Z"),
    ];

    readonly HashSet<string> m_Permissions = [];

    public string? UserId { get; private set; }

    /// <summary>Enters the game with a player who has these friends.</summary>
    /// <param name="isLinked">whether the player's account is linked with the network already, which may then tell who the friends are</param>
    public static SampleFriends Enter(bool isLinked = false, int friends = 3, int invited = 3)
    {
        // The friends' answer holds one record for each requested id, in the order of the request,
        // so the ids that Query invents come back in the records. The other answers do not look at
        // the request.
        SampleArena.Enter(answers:
        [
            (ApiRoute.AuthFacebook,
                static _ => new() { ["token"] = "session", ["id"] = "somebody", ["identity"] = new JsonObject { ["provider"] = "fb", ["id"] = "me" } }),
            (ApiRoute.CentralImHere, static _ => []),
            ("FB.LIST.FRIENDS",
                static asked => new() { ["res"] = new JsonArray([.. asked["ids"]!.AsArray().Select(static (id, i) => (JsonNode)Friend((string)id!, i))]) }),
            ("PROFILE.CARD", static _ => Card()),
            ("GESHEFT.GET.HUAWEI", static _ => new() { ["reward"] = Reward() }),
        ]);
        SampleFriends sample = new(friends, invited);
        // The reset comes before the new network is set, so it works on what the preview before
        // left behind and not on this sample.
        FacebookManager.Instance.Reset();
        FacebookManager.Instance.Network = sample;
        ReferralHelper.Service = sample;
        Authenticator.Instance.Platforms.Register(AuthMode.Facebook, sample);
        LoadTables();
        if (!isLinked) return sample;
        // Follows the order of FacebookView: first the login, which sets the user id and grants
        // the permission, then the authentication that links the account. Without these two steps
        // the tab shows the hint to connect.
        sample.Login([FacebookManager.FriendsPermission], static () => { });
        Authenticator.Instance.AuthenticateWithProvider(AuthMode.Facebook, static () => { }, null, skipCentralSave: true);
        return sample;
    }

    /// <summary>The card of a friend who plays in a game of their own.</summary>
    static JsonObject Card()
    {
        JsonObject friend = SampleArena.Person(1);
        friend["is_neighbour"] = false;
        return friend;
    }

    /// <summary>No balance has these tables yet.</summary>
    static void LoadTables()
    {
        // The rewards borrow ids from materials that exist. Two of the tables read things[0] to
        // things[3] directly, so at least four materials of these types are needed; the table of
        // counts wraps around.
        string[] things = [.. MaterialsDataStorage.Instance.Records
            .Where(static material => material.MaterialType is MaterialType.SoulStone or MaterialType.Dust or MaterialType.Scroll)
            .Select(static material => material.Id)];
        // Gives rewards at levels 10, 20, 30 and 40, with amounts of 5, 10, 15 and 20.
        Fill(ReferralLevelRewardsDataStorage.Instance, 4,
            i => new() { ["for_friend_level"] = (i + 1) * 10, ["material_id"] = things[i], ["material_amount"] = 5 * (i + 1) });
        // Gives nine steps, at 1, 6, 11 and so on up to 41 friends, with amounts from 10 to 90.
        // With three invited friends the next step is 6.
        Fill(ReferralCountRewardsDataStorage.Instance, 9,
            i => new() { ["friends_count"] = i * 5 + 1, ["material_id"] = things[i % things.Length], ["material_amount"] = 10 * (i + 1) });
        Fill(ReferralsRewardsDataStorage.Instance, 4, i => new() { ["material_id"] = things[i], ["material_amount"] = 20 });

        static void Fill(IDataStorage storage, int count, Func<int, JsonObject> row)
        {
            // Enter runs for each preview, so the rows of the last run are cleared before the same
            // ids are filled in again.
            storage.Reset();
            JsonArray rows = [.. Enumerable.Range(0, count).Select(i =>
            {
                JsonObject record = row(i);
                record["id"] = $"reward-{i}";
                return (JsonNode)record;
            })];
            storage.Init(JsonSerializer.SerializeToElement(rows));
        }
    }

    public bool HasPermission(string name) => m_Permissions.Contains(name);

    public void Login(IReadOnlyList<string> permissions, Action done)
    {
        // Everything happens before Login returns, including the call of done, so Enter can
        // authenticate on the very next line.
        UserId = "me";
        m_Permissions.UnionWith(permissions);
        done();
    }

    public void LogOut() => UserId = null;

    public void SignIn(Action<PlatformIdentity?> done) => done(new("me"));

    /// <summary>
    /// The path is ignored. With no friends the data is an empty array and not missing, which leads
    /// to the hint for a player without friends.
    /// </summary>
    public void Query(string path, Action<JsonObject?> done) =>
        done(new() { ["data"] = new JsonArray([.. Enumerable.Range(0, friends).Select(static i => (JsonNode)new JsonObject { ["id"] = $"friend-{i}" })]) });

    /// <summary>
    /// The cursor is ignored and the answer has no "has_more", so ReferralsView takes this page as
    /// the last one.
    /// </summary>
    public void GetFriends(int cursor, Action<JsonObject?> done) => done(new()
    {
        ["friends"] = new JsonObject
        {
            ["list"] = new JsonArray([.. Enumerable.Range(0, invited).Select(static i =>
            {
                (string name, string avatar, int level, _, string seen) = s_People[i % s_People.Length];
                return (JsonNode)new JsonObject
                {
                    // Only people above level 30 get a reward record: Rosie at 31 and Henrietta at
                    // 44. It names reward-2, which LoadTables sets at level 30, so both have
                    // reached it; the others get an empty list.
                    ["support_id"] = 100300 + i, ["player_name"] = name, ["avatar_id"] = FixedIds.Of(avatar), ["level"] = level, ["last_seen"] = seen,
                    ["rewards"] = level > 30 ? new JsonArray(new JsonObject { ["ref_id"] = "reward-2" }) : new JsonArray(),
                };
            })]),
        },
    });

    /// <summary>
    /// The same reward comes back for whichever level and friend are asked about, so a tap on a
    /// waiting reward succeeds.
    /// </summary>
    public void GetLevelReward(string levelRewardId, int friendSupId, Action<JsonObject?> done) => done(new() { ["reward"] = Reward() });
    public void ShareLink(Action<bool> done) => done(true);

    /// <summary>
    /// The index picks the person and makes the platform id, while the id from the request is
    /// returned unchanged to tie the record to the network's friend.
    /// </summary>
    static JsonObject Friend(string id, int i)
    {
        (string name, string avatar, int level, string guild, string seen) = s_People[i % s_People.Length];
        return new()
        {
            ["fb"] = id, ["platform_id"] = $"person-{i}", ["name"] = name, ["guild_name"] = guild,
            ["avatar_id"] = FixedIds.Of(avatar), ["level"] = level, ["last_online"] = seen
        };
    }

    /// <summary>
    /// The lists are present but empty, so the reward consists of gold and crystals alone.
    /// </summary>
    static JsonObject Reward() => new() { ["gold"] = 2000, ["crystals"] = 50, ["materials"] = new JsonArray(), ["equipment"] = new JsonArray() };
}

sealed class SocialDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("invited", static () => Show(SocialDialog.TabName.Referral));
        Add("nobody invited", static () => Show(SocialDialog.TabName.Referral, invited: 0));
        // Starts like the first preview, then presses the counter's reward cell to reach the
        // dialog with the rewards for numbers of friends.
        Add("a reward for friends", static () => Show(SocialDialog.TabName.Referral), 1.2f, press: "FriendCounterRewardCell");
        Add("friends", static () => Show(SocialDialog.TabName.Facebook, isLinked: true));
        // The account is linked and has the permission, so the empty list is the only reason for
        // the hint.
        Add("no friends", static () => Show(SocialDialog.TabName.Facebook, isLinked: true, friends: 0));
        Add("not linked", static () => Show(SocialDialog.TabName.Facebook));
    }

    static void Show(SocialDialog.TabName tab, bool isLinked = false, int friends = 4, int invited = 3)
    {
        SampleFriends.Enter(isLinked, friends, invited);
        // Records the promotion as shown just now, so that it does not open on top of the referral
        // tab.
        LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.referrals_promo_last_time, ServerTime.UtcNow);
        SocialDialog dialog = Dialog<SocialDialog>();
        // Must be set before the dialog is shown, because OnShow selects the tab from it.
        dialog.OnShowTab = tab;
        // The login takes a moment.
        if (isLinked) Later.Do(0.2f, dialog.Show);
        else dialog.Show();
    }
}

sealed class ReferralPromoDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("invitation", static () => Show(ReferralPromoDialog.ViewMode.Default));
        Add("of a partner", static () => Show(ReferralPromoDialog.ViewMode.Huawei));
    }

    static void Show(ReferralPromoDialog.ViewMode mode)
    {
        // The sample stands ready before the dialog opens, because Show reads the table of
        // invitation rewards at once and the buttons use the referral service or the prepared
        // answers.
        SampleFriends.Enter();
        Dialog<ReferralPromoDialog>().Show(mode);
    }
}
