/*
 * Names the request methods that HttpTransfer translates for System.Net.Http.
 */
namespace Tyrmoria.Client;

public enum HttpMethod
{
    Get = 0,
    Post = 1,
    Head = 2,
}
