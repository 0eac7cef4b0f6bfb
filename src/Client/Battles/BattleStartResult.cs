namespace Tyrmoria.Client;

public enum BattleStartResult { Load = 0, Stop = 1 }
