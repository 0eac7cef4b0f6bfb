using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Runs an action in a preview after some seconds.</summary>
sealed class Later(float seconds, Action action) : Behaviour
{
    public static void Do(float seconds, Action action) => new Node("later").Add(new Later(seconds, action));

    protected override void Start() => StartRoutine(Run());

    IEnumerator Run()
    {
        yield return Wait.Seconds(seconds);
        action();
    }
}
