global using System.Text.Json.Nodes;
global using Tyrmoria.Balance;
global using Tyrmoria.Core;
global using OnError = Tyrmoria.Client.NetworkRequest.ErrorHandler;
global using OnReply = Tyrmoria.Client.NetworkRequest.CallbackResponseJson;
