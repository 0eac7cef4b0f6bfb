namespace Tyrmoria.Core;

/// <summary>Courses of the tutorial. The names go over the wire as they stand here.</summary>
public enum TutorialGroupType { Unknown = -1, start_n, Count }
