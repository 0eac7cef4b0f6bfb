using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Holds the contexts of the running test battle, so that they can be found in a debugger.</summary>
sealed class BattleCheats : Behaviour
{
    public Contexts? Contexts { get; private set; }

    public void Initialize(Contexts contexts) => Contexts = contexts;
}
