namespace Tyrmoria.Engine;

/// <summary>Something that changes with time.</summary>
interface IMovingPicture
{
    /// <summary>Follows real time: for pictures of the interface, which go on while the game stands still.</summary>
    bool RealTime { get; }
    void Advance(float seconds);

    /// <summary>Its node was switched on.</summary>
    void Shown() { }
}

/// <summary>Moves a picture on, once a frame, as long as its node is active.</summary>
sealed class PictureClock(IMovingPicture picture) : Behaviour
{
    /// <summary>Pictures per second for slow, soft movements where the CPU draws: as many as a figure has. The frames between them cost little.</summary>
    public const float CalmPictures = 20;

    static readonly List<PictureClock> s_Running = [];

    /// <summary>A number that changes <see cref="CalmPictures"/> times a second; slow movements are drawn anew only when it does.</summary>
    public static long CalmStep => (long)(GameTime.RealtimeSinceStartup * CalmPictures);

    protected override void OnEnabled()
    {
        s_Running.Add(this);
        picture.Shown();
    }

    protected override void OnDisabled() => s_Running.Remove(this);

    internal static void AdvanceAll()
    {
        // By index and backwards: a finished picture may remove itself or later ones from the list.
        for (int i = s_Running.Count - 1; i >= 0; i--)
            if (i < s_Running.Count) s_Running[i].Advance();
    }

    void Advance()
    {
        try { picture.Advance(picture.RealTime ? GameTime.UnscaledDeltaTime : GameTime.DeltaTime); }
        catch (Exception exception) { Log.Error($"{picture.GetType().Name} on '{Object}'", exception); }
    }
}
