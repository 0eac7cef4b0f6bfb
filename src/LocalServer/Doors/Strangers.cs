using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Tyrmoria.LocalServer;

/// <summary>
/// Connections over which nobody has shown a pass yet. Whoever opens more and more of them loses his oldest ones. Nobody is turned away for
/// them, so a friend who comes by the same address, as all do behind a proxy, is let in at once.
/// </summary>
static class Strangers
{
    const int MostOfOneAddress = 64;

    static readonly object s_Place = new();
    static readonly Dictionary<IPAddress, LinkedList<ConnectionContext>> s_Waiting = [];

    public static void Watch(ListenOptions door) => door.Use(next => async connection =>
    {
        LinkedListNode<ConnectionContext> place = Add(connection);
        connection.Items[s_Place] = place;
        try { await next(connection); }
        finally { Forget(place); }
    });

    /// <summary>He isn't one any more.</summary>
    public static void Forget(HttpContext context)
    {
        if (context.Features.Get<IConnectionItemsFeature>()?.Items.TryGetValue(s_Place, out object? place) == true)
            Forget((LinkedListNode<ConnectionContext>)place!);
    }

    /// <summary>One household has a whole block of addresses of the sixth version: they count as one.</summary>
    internal static IPAddress HouseholdOf(IPAddress address) => address.AddressFamily != AddressFamily.InterNetworkV6 || address.IsIPv4MappedToIPv6 ? address
        : new IPAddress([.. address.GetAddressBytes()[..8], .. new byte[8]]);

    static IPAddress AddressOf(ConnectionContext connection) => HouseholdOf((connection.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None);

    static LinkedListNode<ConnectionContext> Add(ConnectionContext connection)
    {
        ConnectionContext? oldest = null;
        LinkedListNode<ConnectionContext> place;
        lock (s_Waiting)
        {
            if (!s_Waiting.TryGetValue(AddressOf(connection), out LinkedList<ConnectionContext>? same)) s_Waiting[AddressOf(connection)] = same = [];
            place = same.AddLast(connection);
            if (same.Count > MostOfOneAddress)
            {
                oldest = same.First!.Value;
                same.RemoveFirst();
            }
        }
        oldest?.Abort();
        return place;
    }

    static void Forget(LinkedListNode<ConnectionContext> place)
    {
        lock (s_Waiting)
        {
            if (place.List is not { } same) return;
            same.Remove(place);
            if (same.Count == 0) s_Waiting.Remove(AddressOf(place.Value));
        }
    }
}
