namespace Tyrmoria.Core;

/// <summary>New things that a badge marks. The names are sent to the server as they are written here.</summary>
public enum UINotificationType { NewEquipment, NewAvatars, NewSouls, NewHeroes, Count }
