namespace Tyrmoria.Battle;

/// <summary>How long a clip of a unit takes and when it hits, in seconds; below 0 when it never does.</summary>
public readonly record struct AnimationClipData(float Duration, float Hit);
