namespace Tyrmoria.Engine;

/// <summary>A character that is read and ready; any number of figures can be made from it.</summary>
public sealed class FigureTemplate
{
    FigureTemplate(string recipe)
    {
        Recipe = recipe;
        // The slow part: the character's shapes are built from the parts of the art.
        ArtLibrary.Shared.Model(recipe);
    }

    public string Recipe { get; }

    internal static FigureTemplate? Load(string recipe) => ArtLibrary.Shared.HasFigure(recipe) ? new(recipe) : null;

    public FigureNode Create(SceneObject? parent = null) => new(ArtLibrary.Shared.NewFigure(Recipe), parent);
}
