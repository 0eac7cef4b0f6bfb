using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The hammer over a ruin that can be repaired now. It knocks from time to time to attract attention.</summary>
sealed class RepairHammer : Behaviour
{
    const float Side = 74, Swing = -38, Strike = 14;

    readonly Node m_Place;
    readonly Sprite m_Hammer;

    RepairHammer(Node place)
    {
        m_Place = place;
        // The hammer turns around its handle.
        m_Hammer = new Sprite("hammer", place) { Drawing = "i_hammer", Size = new Vector2(Side), Pivot = new Vector2(0.3f, 0.8f) };
    }

    public static RepairHammer Create(Node building, float height)
    {
        Node place = new("repair hammer", building) { Position = new Vector2(0, -height), Scale = Vector2.Zero };
        return place.Add(new RepairHammer(place));
    }

    protected override void OnEnabled()
    {
        m_Place.ScaleTo(1, 0.35f).WithEase(Ease.OutBack);
        Knock();
    }

    /// <summary>Draws back, strikes twice, rests.</summary>
    void Knock() => new Sequence()
        .Append(Turn(Swing, 0.32f, Ease.OutQuad)).Append(Turn(Strike, 0.11f, Ease.InQuad))
        .Append(Turn(Swing, 0.28f, Ease.OutQuad)).Append(Turn(Strike, 0.11f, Ease.InQuad))
        .Append(Turn(0, 0.3f, Ease.InOutSine)).AppendInterval(1.1f)
        .OwnedBy(m_Hammer).OnEnd(Knock);

    Tween Turn(float to, float seconds, Ease ease) => Tweens.To(seconds, () => m_Hammer.Rotation, value => m_Hammer.Rotation = value, to).WithEase(ease);

    public void Leave() => m_Place.ScaleTo(0, 0.2f).WithEase(Ease.InBack).OnEnd(m_Place.Destroy);
}
