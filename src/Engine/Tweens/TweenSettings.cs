namespace Tyrmoria.Engine;

/// <summary>Settings of a tween that can be chained in the line that creates it.</summary>
public static class TweenSettings
{
    extension<T>(T tween) where T : Tween
    {
        public T WithEase(Ease ease) { tween.SetEase(ease); return tween; }

        public T WithId(string id) { tween.SetId(id); return tween; }

        /// <summary>The tween ends with this object.</summary>
        public T OwnedBy(SceneObject owner) { tween.SetOwner(owner); return tween; }

        public T After(float seconds) { tween.SetDelay(seconds); return tween; }

        /// <summary>Goes on while the game's time stands still.</summary>
        public T InRealTime() { tween.SetRealTime(); return tween; }

        /// <summary>Repeats the tween until it is killed or its object is gone.</summary>
        public T Endless(bool backAndForth = true) { tween.SetEndless(backAndForth); return tween; }

        public T OnStart(Action action) { tween.AddStart(action); return tween; }

        /// <summary>Called when the tween has reached its end, not when it was killed.</summary>
        public T OnEnd(Action action) { tween.AddEnd(action); return tween; }
    }
}
