/*
 * Gives nodes, widgets and sprites one-line animations of their properties. Tweens.To builds each
 * one and the tween then runs by itself, so callers need not keep it. Each belongs to the object
 * it changes and ends once that object is destroyed.
 */
using System.Numerics;

namespace Tyrmoria.Engine;

public static class NodeTweens
{
    extension(Node node)
    {
        public Tween MoveTo(Vector2 position, float seconds) =>
            Tweens.To(seconds, () => node.Position, value => node.Position = value, position).OwnedBy(node);

        public Tween ScaleTo(Vector2 scale, float seconds) =>
            Tweens.To(seconds, () => node.Scale, value => node.Scale = value, scale).OwnedBy(node);

        public Tween ScaleTo(float scale, float seconds) => node.ScaleTo(new Vector2(scale), seconds);

        public Tween FadeTo(float alpha, float seconds) =>
            Tweens.To(seconds, () => node.Alpha, value => node.Alpha = value, alpha).OwnedBy(node);
    }

    extension(Widget widget)
    {
        /// <summary>A small hop that draws a glance.</summary>
        public void Hop()
        {
            // Both tweens read Offset only when they begin: the rise starts from this zero, the
            // fall from the -9 that the rise reached. OutBack carries the fall slightly past zero
            // before it settles.
            widget.Offset = Vector2.Zero;
            new Sequence()
                .Append(Tweens.To(0.12f, () => widget.Offset, value => widget.Offset = value, new Vector2(0, -9)).WithEase(Ease.OutQuad))
                .Append(Tweens.To(0.2f, () => widget.Offset, value => widget.Offset = value, Vector2.Zero).WithEase(Ease.OutBack))
                .OwnedBy(widget);
        }
    }

    extension(Sprite sprite)
    {
        public Tween DissolveTo(float share, float seconds) =>
            Tweens.To(seconds, () => sprite.Dissolved, value => sprite.Dissolved = value, share).OwnedBy(sprite);
    }
}
