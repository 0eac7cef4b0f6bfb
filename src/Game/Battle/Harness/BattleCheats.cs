using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Holds the running test battle where a debugger finds it.</summary>
sealed class BattleCheats : Behaviour
{
    public Contexts? Contexts { get; private set; }

    public void Initialize(Contexts contexts) => Contexts = contexts;
}
