namespace Tyrmoria.Game;

/// <summary>A screen that no player comes to.</summary>
[AttributeUsage(AttributeTargets.Class)]
sealed class ForBuildersAttribute : Attribute;
