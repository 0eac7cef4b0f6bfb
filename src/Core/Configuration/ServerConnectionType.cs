/*
 * Selects the address that GameServerInfo.GetApiPath returns: m_ApiDirect for Direct, otherwise
 * m_ApiProxy.
 */
namespace Tyrmoria.Core;

public enum ServerConnectionType
{
    Direct = 0,
    Proxy = 1,
}
