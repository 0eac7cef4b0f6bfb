using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Tyrmoria.LocalServer;

/// <summary>The address at which other machines of the same network reach this one.</summary>
static class OwnAddress
{
    /// <summary>The address of the network interface that leads outside, otherwise that of any other one.</summary>
    public static string Find() => (Outward() ?? Others().FirstOrDefault() ?? IPAddress.Loopback).ToString();

    /// <summary>Nothing is sent: the system only chooses the interface that it would use.</summary>
    static IPAddress? Outward()
    {
        try
        {
            using Socket socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Connect(new IPAddress([192, 0, 2, 1]), 9);
            return ((IPEndPoint)socket.LocalEndPoint!).Address is { } address && !IPAddress.IsLoopback(address) ? address : null;
        }
        catch (SocketException) { return null; }
    }

    static IEnumerable<IPAddress> Others() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(static one => one.OperationalStatus == OperationalStatus.Up && one.NetworkInterfaceType != NetworkInterfaceType.Loopback)
        .SelectMany(static one => one.GetIPProperties().UnicastAddresses).Select(static one => one.Address)
        .Where(static address => address.AddressFamily == AddressFamily.InterNetwork);
}
