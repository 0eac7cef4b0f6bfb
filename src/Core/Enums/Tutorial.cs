namespace Tyrmoria.Core;

/// <summary>Courses of the tutorial. The names are sent to the server as they are written here.</summary>
public enum TutorialGroupType { Unknown = -1, start_n, Count }
