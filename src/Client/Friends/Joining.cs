using System.Security.Authentication;
using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>Why an invitation could not be taken.</summary>
public enum JoinFailure
{
    /// <summary>Nobody answers there: his game may be closed, or a router in between.</summary>
    Silence,
    /// <summary>Somebody answers who isn't the one that the invitation names.</summary>
    Stranger,
    /// <summary>It was used by somebody else, or is too old.</summary>
    Over,
}

/// <summary>Takes an invitation: its code, and a pass that this game makes, belong together on the friend's server from then on.</summary>
public static class Joining
{
    const string Route = "/join";

    /// <summary>Everybody who has ever been there keeps his pass, and with it his castle.</summary>
    public static void Join(Invitation invitation, Action<JoinedServer> done, Action<JoinFailure> failed)
    {
        JoinedServer? known = JoinedServers.Find(invitation);
        JoinedServer joined = new(invitation.Address, invitation.Fingerprint, known?.Pass ?? DoorPass.New(), known?.ClientId, invitation.Code, known?.Host);
        // Before it is sent: when the answer gets lost, only this pass can ask again.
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

    /// <summary>Whatever answers there may be no server of ours.</summary>
    static T? Read<T>(string reply, Func<JsonObject, T> part)
    {
        try { return part(Helper.ParseJson(reply)); }
        catch (JsonReadException) { return default; }
    }
}
