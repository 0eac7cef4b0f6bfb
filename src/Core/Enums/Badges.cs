namespace Tyrmoria.Core;

/// <summary>New things that a badge marks. The names go over the wire as they stand here.</summary>
public enum UINotificationType { NewEquipment, NewAvatars, NewSouls, NewHeroes, Count }
