/*
 * Allows repeats while fewer than limit are tracked; asking doesn't count one, and Reset starts
 * again from zero.
 */
namespace Tyrmoria.Client;

/// <summary>Counts repeats up to a limit.</summary>
public sealed class RequestRepeatHandler(int limit)
{
    public int RepeatsCounter { get; private set; }

    public bool CanUseRepeat() => RepeatsCounter < limit;
    public void TrackRepeat() => RepeatsCounter++;
    public void Reset() => RepeatsCounter = 0;
}
