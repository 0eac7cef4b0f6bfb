/*
 * Names the login methods; an AuthMode that was never set is Unknown, which is 0.
 */
namespace Tyrmoria.Core;

public enum AuthMode { Unknown, Guest, GameCenter, GooglePlayGames, Facebook, Apple, Google, Vessor }
