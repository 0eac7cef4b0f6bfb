using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A hero's head in the frame of its rarity, as a card or round.</summary>
public sealed class Portrait(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Usual = 120, CardHeight = 1.13f;

    /// <summary>Room for the card's shadow: a layer that ended at the card would leave pieces of the shadow in the corners.</summary>
    const float ShadowRoom = 14;

    /// <summary>The hero's name in the art; with null the frame is empty.</summary>
    public string? Figure { get; set; }

    /// <summary>Its width; a card is a little higher.</summary>
    [AttributeName("size")]
    public float CardWidth { set => Width = value; }

    /// <summary>1 common to 5 legendary; 0 is an empty place.</summary>
    public int Rarity { get; set; } = 1;
    public bool Round { get; set => Change(ref field, value); }
    public bool Chosen { get; set; }

    /// <summary>Looks to the other side.</summary>
    public bool Mirrored { get; set; }

    /// <summary>An empty place on a dark ground.</summary>
    public bool OnDark { get; set; }

    /// <summary>Without colours: the player doesn't own it.</summary>
    public bool Grey { get; set; }

    protected override Vector2 MeasureContents(float room)
    {
        // With a width of its own, the room is that width already.
        float width = Width != default && float.IsFinite(room) ? room : MathF.Min(room, Usual);
        return new Vector2(width, Round ? width : MathF.Round(width * CardHeight));
    }

    private protected override int? PictureKey => HashCode.Combine(Figure, Rarity, Round, Chosen, Mirrored, OnDark, Grey);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        Kit kit = ArtLibrary.Shared.Kit;
        int saved = canvas.Save();
        if (Mirrored) canvas.Scale(-1, 1, Size.X / 2, 0);
        if (Grey) canvas.SaveLayer(SKRect.Inflate(Area, ShadowRoom, ShadowRoom), TintLayers.Grey);
        if (Rarity == 0) kit.EmptyCell(canvas, Area, OnDark, alpha);
        else if (Round) kit.RoundPortrait(canvas, Area, Figure ?? "", Rarity, alpha);
        else kit.Portrait(canvas, Area, Figure ?? "", Rarity, Chosen, alpha);
        canvas.RestoreToCount(saved);
    }
}
