using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How every screen begins a battle.</summary>
static class Battles
{
    public static void Begin(IMissionConfig mission)
    {
        BattleControllerBehaviour.BattleToStart = mission;
        UIManager.Instance?.LoadScene(SceneNames.Battle);
    }
}
