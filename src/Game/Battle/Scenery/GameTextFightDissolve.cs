namespace Tyrmoria.Game;

/// <summary>Dissolves a picture by <see cref="DissolveProgress"/>.</summary>
sealed class GameTextFightDissolve(Sprite image) : Behaviour
{
    public float DissolveProgress { get; set; } = 1;

    protected override void Update()
    {
        if (DissolveProgress > 0) image.Dissolved = DissolveProgress;
    }
}
