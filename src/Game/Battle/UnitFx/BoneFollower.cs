namespace Tyrmoria.Game;

/// <summary>Keeps its object on a bone of the figure that it is bound to.</summary>
sealed class BoneFollower : Behaviour
{
    public required string Bone { get; init; }

    public void Bind(FigureNode figure) => figure.Follow((Node)Object, Bone);
}
