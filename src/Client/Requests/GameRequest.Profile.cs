namespace Tyrmoria.Client;

/// <summary>The account and the people around it.</summary>
public static partial class GameRequest
{
    public static void ChangePlayerName(string playerName, OnReply done, OnError failed) =>
        SendAction("PROFILE.RENAME", new() { ["player_name"] = playerName }, done, failed);
    public static void ChangePlayerAvatar(string avatarId) => SendAction("PROFILE.AVATAR", new() { ["avatar_id"] = avatarId });
    public static void ChangePlayerTitle(string titleId) => SendAction("PROFILE.TITLE", new() { ["title_id"] = titleId });
    public static void RequestPlayerInfo(string userId, OnReply done, OnError failed) =>
        SendAction("PROFILE.CARD", new() { ["user_id"] = userId }, done, failed);
    public static void RequestPlayerInfoWithSupportId(string supportId, OnReply done, OnError failed) =>
        SendAction("PROFILE.CARD", new() { ["support_id"] = supportId }, done, failed);
    public static void ProfileArchive(OnReply done, OnError failed) => SendAction("PROFILE.ARCHIVE", null, done, failed);
    public static void ProfileZip(OnReply done, OnError failed) => SendAction("PROFILE.ZIP", null, done, failed);
    public static void ProfileUnzip(JsonObject data, OnReply done, OnError failed) =>
        SendAction("PROFILE.UNZIP", new() { ["input"] = Copy(data) }, done, failed);
    public static void PostHeroesPower(double power) => SendAction("HEROES.POWER.POST", new() { ["power"] = power });

    public static void SocialGetFbFriends(IEnumerable<string> ids, OnReply done, OnError failed) =>
        SendAction("FB.LIST.FRIENDS", new() { ["ids"] = Ids(ids) }, done, failed);
    /// <summary>On a friend's server, a guest begins with the missions won at home.</summary>
    public static void WalkKnownRoad(int missions, OnReply done, OnError failed) =>
        SendAction("FRIENDS.ROAD", new() { ["missions"] = missions }, done, failed);
    public static void TelegramGetCode(OnReply done, OnError failed) => SendAction("GENERATE.LINK.CODE", null, done, failed);
    public static void PromocodeGetReward(string code, OnReply done, OnError failed) =>
        SendAction("GESHEFT.GET", new() { ["code"] = code }, done, failed);
    public static void HuaweiRewardGet(OnReply done, OnError failed) => SendAction("GESHEFT.GET.HUAWEI", null, done, failed);

    /// <summary>For builds with a service that counts invited friends. The reply is empty, because no server has a list of them.</summary>
    public static void ReferralGet(int cursor, OnReply done) =>
        FrameLoop.Post(() => done(new() { ["friends"] = new JsonObject { ["list"] = new JsonArray(), ["has_more"] = false, ["cursor"] = cursor } }));
}
