using System.Security.Authentication;
using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>Why an invitation could not be taken.</summary>
public enum JoinFailure
{
    /// <summary>There is no reply: the friend's game may be closed, or a router may block the way.</summary>
    Silence,
    /// <summary>The server that replies isn't the one that the invitation names.</summary>
    Stranger,
    /// <summary>Somebody else has used the invitation, or it is too old.</summary>
    Over,
}

/// <summary>Accepts an invitation: this game makes a pass, and the friend's server links it to the code of the invitation.</summary>
public static class Joining
{
    const string Route = "/join";

    /// <summary>If the player has joined this server before, the pass stays the same, and with it the castle.</summary>
    public static void Join(Invitation invitation, Action<JoinedServer> done, Action<JoinFailure> failed)
    {
        JoinedServer? known = JoinedServers.Find(invitation);
        JoinedServer joined = new(invitation.Address, invitation.Fingerprint, known?.Pass ?? DoorPass.New(), known?.ClientId, invitation.Code, known?.Host);
        // Saved before the request is sent: if the reply gets lost, only the same pass can be sent with this invitation again.
        if (known is null) JoinedServers.Keep(joined);
        new HttpTransfer(new Uri(invitation.Address + Route), HttpMethod.Post)
        {
            Body = Helper.WriteJson(new JsonObject { ["invitation"] = joined.Code, ["pass"] = joined.Pass }),
            Fingerprint = joined.Fingerprint,
            Completed = transfer =>
            {
                if (transfer.IsSuccess && Read(transfer.Text, static reply => reply.Get<string>("client_id")) is { Length: > 0 } id)
                {
                    joined = joined with { ClientId = id };
                    JoinedServers.Keep(joined);
                    done(joined);
                }
                else
                {
                    Log.Info($"No way in at {invitation.Address}: {transfer.StatusCode} {transfer.Text} {transfer.Exception?.GetBaseException()}");
                    failed(WhyNot(transfer));
                }
            },
        }.Send();
    }

    static JoinFailure WhyNot(HttpTransfer transfer) => transfer.State == HttpTransferState.Finished
        ? Read(transfer.Text, static reply => reply.GetInt("code", 0)) == ErrorCode.InvitationOver ? JoinFailure.Over : JoinFailure.Stranger
        : transfer.Exception?.GetBaseException() is AuthenticationException ? JoinFailure.Stranger : JoinFailure.Silence;

    /// <summary>Null if the reply can't be read: something other than a game server may have sent it.</summary>
    static T? Read<T>(string reply, Func<JsonObject, T> part)
    {
        try { return part(Helper.ParseJson(reply)); }
        catch (JsonReadException) { return default; }
    }
}
