namespace Tyrmoria.Game;

/// <summary>How somebody stands who has nothing to do.</summary>
static class Standing
{
    public const string First = "idle";

    /// <summary>Some figures have no second way.</summary>
    public const string Second = "idle1";

    /// <summary>From now on it stands, and now and then it looks around.</summary>
    public static void StandAlive(this Figure figure)
    {
        bool canLook = figure.HasClip(Second);
        figure.Play(First, loop: !canLook);
        if (canLook) figure.Completed += _ => figure.Play(Random.Shared.Next(2) == 1 ? Second : First);
    }
}
