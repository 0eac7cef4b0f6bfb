namespace Tyrmoria.Game;

/// <summary>Animates figures that have nothing to do.</summary>
static class Standing
{
    public const string First = "idle";

    /// <summary>The clip in which the figure looks around. Some figures don't have it.</summary>
    public const string Second = "idle1";

    /// <summary>Lets the figure stand from now on, and look around from time to time.</summary>
    public static void StandAlive(this Figure figure)
    {
        bool canLook = figure.HasClip(Second);
        figure.Play(First, loop: !canLook);
        if (canLook) figure.Completed += _ => figure.Play(Random.Shared.Next(2) == 1 ? Second : First);
    }
}
