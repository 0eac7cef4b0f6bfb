/*
 * Selects the mute switch that LocalGameState.IsChatMuted reads; None is never muted.
 */
namespace Tyrmoria.Core;

public enum ChatHttpTabType { None = -1, Common, Guild }
