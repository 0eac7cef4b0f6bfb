global using System.Text.Json.Nodes;
global using Tyrmoria.Core;
global using OnError = Tyrmoria.Core.NetworkRequest.ErrorHandler;
global using OnReply = Tyrmoria.Core.NetworkRequest.CallbackResponseJson;
