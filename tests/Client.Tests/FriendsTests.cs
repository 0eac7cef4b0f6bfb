using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

/// <summary>Friends come from outside, and so do their pictures: what they are called and what they bring can do no harm.</summary>
public sealed class FriendsTests() : PlayerTest(("FB.LIST.FRIENDS", static asked =>
{
    s_Asked.Add(asked["ids"]!.AsArray().Count);
    return new JsonObject
    {
        ["res"] = new JsonArray(
            [.. asked["ids"]!.AsArray().Select(static id => (JsonNode)new JsonObject { ["fb"] = (string)id!, ["name"] = "Rosie", ["level"] = s_Level })])
    };
}), (ApiRoute.FriendsInvite, static _ => []), (ApiRoute.FriendsPlayers, static _ => new JsonObject { ["data"] = new JsonArray(Friend("rosie", null)) }))
{
    static readonly List<int> s_Asked = [];
    static int s_Level = 3;

    /// <param name="friends">none: it is silent</param>
    sealed class Network(JsonArray? friends) : ISocialNetwork
    {
        public string? UserId => "me";
        public bool HasPermission(string name) => true;
        public void Login(IReadOnlyList<string> permissions, Action done) => done();
        public void LogOut() { }
        public void Query(string path, Action<JsonObject?> done) => done(friends is null ? null : new() { ["data"] = friends.DeepClone() });
    }

    static JsonObject Friend(string id, string? address, bool isSilhouette = false) =>
        new() { ["id"] = id, ["picture"] = new JsonObject { ["data"] = new JsonObject { ["is_silhouette"] = isSilhouette, ["url"] = address } } };

    [Fact]
    public void Pictures_are_fetched_once_kept_under_a_safe_name_and_never_too_large()
    {
        ScriptedLine.End();
        using FakeServer server = new();
        server.Answers("/face", (200, "a face"));
        server.Answers("/wall", (200, new string('w', 600 * 1024)));
        string cache = Directory.CreateTempSubdirectory("pictures").FullName;
        string? before = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
        Environment.SetEnvironmentVariable("XDG_CACHE_HOME", cache);
        List<string> seen = [];
        FriendPictures.OnPictureLoaded += Hear;
        try
        {
            const string Wanderer = "../../out of here";
            FriendPictures pictures = new();
            pictures.Know(Wanderer, server.Address + "/face");
            pictures.Know("wall", server.Address + "/wall");
            pictures.Know("thief", "file:///etc/passwd");
            // The large one comes first: whoever waits behind it is not forgotten.
            foreach (string id in (string[])["wall", "thief", "nobody", Wanderer, Wanderer]) pictures.LoadPicture(id);
            Assert.True(FrameLoop.RunUntil(() => seen.Count > 0, TimeSpan.FromSeconds(20)));
            pictures.LoadPicture(Wanderer);
            Assert.Equal([Wanderer, Wanderer], seen);
            Assert.Single(server.CallsOf("/face"));
            Assert.Single(Directory.GetFiles(cache, "*", SearchOption.AllDirectories), file => Path.GetFileName(file).All(char.IsAsciiHexDigitLower));

            // Nobody could see anything in it.
            FriendPictures.Drop(Wanderer);
            pictures.LoadPicture(Wanderer);
            Assert.True(FrameLoop.RunUntil(() => seen.Count > 2, TimeSpan.FromSeconds(20)));
            Assert.Equal(2, server.CallsOf("/face").Length);
        }
        finally
        {
            FriendPictures.OnPictureLoaded -= Hear;
            Environment.SetEnvironmentVariable("XDG_CACHE_HOME", before);
            Directory.Delete(cache, recursive: true);
        }

        void Hear((string Id, byte[] Picture) loaded) => seen.Add(loaded.Id);
    }

    [Fact]
    public void Friends_are_asked_for_every_ten_minutes_and_nobody_asks_about_nobody()
    {
        List<int> told = [];
        FacebookManager friends = FacebookManager.Instance;
        FacebookManager.OnFriendsUpdated += Hear;
        s_Asked.Clear();
        friends.Reset();
        friends.Network = new Network([Friend("rosie", null), Friend("tam", null, isSilhouette: true), new JsonObject()]);
        Update();
        Update();
        Clock.Advance(TimeSpan.FromMinutes(11));
        // Silence says nothing about them, and is no reason to wait.
        friends.Network = new Network(null);
        Update();
        friends.Network = new Network([]);
        Update();
        FacebookManager.OnFriendsUpdated -= Hear;
        friends.Network = null;
        Assert.Equal([2, 2, 2, 0], told);
        Assert.Equal([2], s_Asked);

        void Hear(IReadOnlyList<FbFriendInfo> now) => told.Add(now.Count);

        void Update()
        {
            friends.TryUpdateFriends();
            Answer();
        }
    }

    [Fact]
    public void Friends_on_one_server_are_asked_for_whenever_somebody_looks()
    {
        List<int> told = [];
        FacebookManager friends = FacebookManager.Instance;
        friends.Reset();
        // Whoever invites somebody is among friends from then on.
        GuestList.Invite("", static _ => { }, static _ => false);
        Assert.True(FrameLoop.RunUntil(() => friends.Network is not null, TimeSpan.FromSeconds(5)));
        FacebookManager.OnFriendsUpdated += Hear;
        try
        {
            foreach (int level in (int[])[3, 5])
            {
                s_Level = level;
                friends.TryUpdateFriends();
                Assert.True(FrameLoop.RunUntil(() => told.LastOrDefault() == level, TimeSpan.FromSeconds(5)));
            }
            // What is known stands there while the game asks.
            Assert.Equal([3, 3, 5], told);
        }
        finally
        {
            FacebookManager.OnFriendsUpdated -= Hear;
            s_Level = 3;
            Authenticator.Instance.Init();
        }

        void Hear(IReadOnlyList<FbFriendInfo> now) => told.Add(Assert.Single(now).m_PlayerLevel);
    }
}
