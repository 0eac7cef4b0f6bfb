using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Answers the requests with which the host invites friends, lists them or shuts them out, and the one with which a friend joins.</summary>
sealed class GuestList(GameWorld world, FriendsDoor door)
{
    /// <summary>A friend is online while the last call is not older than this. The game calls every half minute.</summary>
    static readonly TimeSpan s_Presence = TimeSpan.FromMinutes(1);

    /// <summary>More friends than anybody has. The pass of each call is compared with the passes of all of them, so there must be a limit.</summary>
    const int MostFriends = 100;

    Doorkeeper Keeper => world.Doorkeeper;

    /// <summary>Tells the host which friends have joined or are invited, and where the door is.</summary>
    public Reply Tell() => Reply.Json(Keeper.Change(friends => new JsonObject
    {
        ["port"] = friends.Port,
        ["is_open"] = door.IsOpen,
        ["address"] = friends.Address.Length > 0 ? friends.Address : OwnAddress.Find(),
        ["friends"] = Wire.List(EachOnce(friends.All.Where(friend => friend.IsIn || friends.IsAwaited(friend, world.Now))),
            friend => Describe(friend, friends.MachinesOf(friend))),
    }));

    /// <summary>A friend who has joined with several machines is listed once.</summary>
    IEnumerable<Friend> EachOnce(IEnumerable<Friend> friends) => friends.DistinctBy(friend => CastleOf(friend)?.Id ?? friend.Id);

    /// <summary>The friend's player on this server; if there are several, the one played last.</summary>
    Person? CastleOf(Friend friend) =>
        friend.Players.Select(world.People.Find).OfType<Person>().OrderByDescending(one => world.Store.LastSeen(one.Id)).FirstOrDefault();

    bool IsHere(Friend friend) => Keeper.LastCall(friend.Id) is { } call && world.Now - call < s_Presence;

    JsonObject Describe(Friend friend, IEnumerable<Friend> machines)
    {
        Person? person = CastleOf(friend);
        JsonObject told = new()
        {
            ["id"] = friend.Id, ["has_come"] = friend.HasCome, ["invited"] = Wire.Time(friend.InvitedAt), ["for_all"] = friend.IsForAll,
            ["is_here"] = machines.Any(IsHere),
        };
        if (person is null) return told;
        (told["name"], told["avatar"], told["level"]) = (person.Name, person.AvatarId, person.Level);
        told["seen"] = Wire.Time(world.Store.LastSeen(person.Id));
        return told;
    }

    /// <summary>Creates an invitation, which is one line of text, and opens the door if it is closed.</summary>
    public async Task<Reply> Invite(byte[] body)
    {
        using JsonDocument document = SignedRequest.ParseBody(body);
        Payload payload = new(document.RootElement);
        string asked = payload.TextOrNone("address")?.Trim() ?? "";
        bool isForAll = payload.Has("for_all") && payload.Bool("for_all");
        string own = OwnAddress.Find(), place = asked.Length > 0 ? asked : own;
        // The address is checked before the door is opened, so that a typing mistake doesn't open it.
        if (FriendsDoor.AddressFor(place, 1) is null) throw new RefusedException(ErrorCode.WrongAddress, "friends can't be led there");
        (string address, bool isVouchedFor) = FriendsDoor.AddressFor(place, await door.Open())!.Value;
        string code = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        Keeper.Change(friends =>
        {
            friends.All.RemoveAll(friend => !friend.HasCome && !friends.IsAwaited(friend, world.Now));
            CheckRoom(friends);
            friends.Address = asked == own ? "" : asked;
            friends.All.Add(new Friend
            {
                Id = Chance.NewId(), CodeHash = Doorkeeper.HashText(code), InvitedAt = world.Now, Address = address, IsForAll = isForAll
            });
            return true;
        });
        return Reply.Json(new JsonObject { ["invitation"] = new Invitation(address, isVouchedFor ? null : door.Fingerprint, code).ToString() });
    }

    static void CheckRoom(FriendsState friends)
    {
        if (friends.All.Count(static friend => !friend.IsShutOut) >= MostFriends) throw new RefusedException(ErrorCode.TooManyFriends, "the list is full");
    }

    /// <summary>
    /// Shuts friends out: the server refuses every call of their games. Their castles stay, and a new invitation of their own opens them again. If an
    /// invitation for everybody is taken back, the reply lists the friends who have joined with it. A single copy of the game can join again and again until
    /// the list is full, so the host must be able to shut out all of them at once.
    /// </summary>
    public async Task<Reply> ShutOut(byte[] body)
    {
        using JsonDocument document = SignedRequest.ParseBody(body);
        string[] ids = new Payload(document.RootElement).Texts("ids");
        (bool wasIn, string[] guests) = Keeper.Change(friends =>
        {
            Friend[] meant = [.. ids.Select(friends.Find).OfType<Friend>()];
            friends.All.RemoveAll(friend => !friend.HasCome && meant.Contains(friend));
            foreach (Friend machine in meant.SelectMany(friends.MachinesOf).ToArray()) machine.IsShutOut = true;
            IEnumerable<Friend> came = friends.All.Where(friend => friend.IsIn && Array.Exists(meant, one => one.IsForAll && one.CodeHash == friend.CodeHash));
            return (Array.Exists(meant, static friend => friend.HasCome), EachOnce(came).Select(static friend => friend.Id).ToArray());
        });
        // Friends who were in must still be told that they are shut out, so the door stays open a little longer.
        if (wasIn) _ = door.CloseSoonIfIdle();
        else await door.CloseIfIdle();
        return Reply.Json(new JsonObject { ["guests"] = Wire.Texts(guests) });
    }

    /// <summary>
    /// Lets a friend join with the code of an invitation and a pass that the friend's game has made. From now on the pass gives access. The same code and pass
    /// may be sent again, because the first reply may have been lost.
    /// </summary>
    public Reply Join(byte[] body)
    {
        using JsonDocument document = SignedRequest.ParseBody(body);
        Payload payload = new(document.RootElement);
        string code = Doorkeeper.HashText(payload.Text("invitation")), pass = payload.Text("pass");
        if (pass.Length != DoorPass.Length) throw RefusedException.NotUnderstood("that is no pass");
        if (!Keeper.KnowsCode(code)) throw NoInvitation();
        string passHash = Doorkeeper.HashText(pass);
        return Keeper.Change(friends =>
        {
            Friend invited = friends.All.Find(friend => friend.CodeHash == code && friend.PassHash == passHash)
                ?? friends.All.Find(friend => friend.CodeHash == code && !friend.HasCome) ?? throw NoInvitation();
            Friend? known = friends.All.Find(friend => friend.PassHash == passHash);
            if (invited.IsForAll)
            {
                // An invitation for everybody doesn't let a friend back in who was shut out. A friend who is already in keeps the earlier invitation.
                if (known is { IsShutOut: true }) throw NoInvitation();
                if (known is null)
                {
                    CheckRoom(friends);
                    friends.All.Add(known = new Friend { Id = Chance.NewId(), CodeHash = code, PassHash = passHash, InvitedAt = world.Now });
                }
                known.Address = invited.Address;
                return LetIn(known);
            }
            // A used invitation only repeats its first answer, for the same pass. An unused one must not have expired.
            if (invited.HasCome ? invited.IsShutOut : !friends.IsAwaited(invited, world.Now)) throw NoInvitation();
            if (!invited.HasCome && known is not null)
            {
                // A friend who has been here before gets the old entry back, and with it the castle.
                (known.CodeHash, known.Address, known.InvitedAt, known.IsShutOut) = (code, invited.Address, invited.InvitedAt, false);
                friends.All.Remove(invited);
                invited = known;
            }
            invited.PassHash = passHash;
            return LetIn(invited);
        });

        Reply LetIn(Friend friend) => Reply.Json(new JsonObject { ["client_id"] = friend.Id, ["server_id"] = world.Settings.ServerId });
    }

    static RefusedException NoInvitation() => new(ErrorCode.InvitationOver, "the invitation is not known, or not good any more", 403);
}
