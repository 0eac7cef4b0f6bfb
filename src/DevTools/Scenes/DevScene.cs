using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>A scene for developers; nothing in the game leads there.</summary>
/// <param name="NeedsServer">the game is played in it, with a server that knows the actions of <see cref="DevActions"/></param>
sealed record DevScene(string Name, string Summary, Action Open, bool NeedsServer = false)
{
    public static readonly DevScene[] All =
    [
        new("game", "the game with a server that gives whatever you ask for: F1 opens the tools", OpenGame, NeedsServer: true),
        new("lessons", "a new player at any lesson of the first hour", static () => Show<TutorialTest>(), NeedsServer: true),
        new("abilities", "every text of every ability, at every level and in every language", static () => ShowWithBalance<TestAbilityView>()),
        new("geometry", "whom cones, strips and charges reach, as pictures that can be dragged", static () => ShowWithBalance<GeometryView>()),
        new("figures", "every figure with its movements, in any light, and what they tell the battle", static () => ShowWithBalance<FigureTest>()),
        new("spawns", "where the scouts' finds may stand on the map", SpawnsTest.Open),
    ];

    public static void OpenGame()
    {
        GameProfiler.Open();
        Lessons.Open();
        // Lessons let through only the presses that they ask for, but a tester who opens the tools wants to use them.
        Pointers.Gate = static (pointer, hit) => IsInTools(hit) || TutorialGate.Allows(pointer, hit);
        GameStart.Open();
    }

    static bool IsInTools(SceneObject? at) => at is not null && (at.Behaviours.Any(static part => part is CheatsDialog) || IsInTools(at.Parent));

    static void ShowWithBalance<T>() where T : BaseDialog
    {
        Tyrmoria.Game.BattleStart.LoadBalance();
        Show<T>();
    }

    /// <summary>There is nothing behind the page, so closing it ends the program.</summary>
    static void Show<T>() where T : BaseDialog
    {
        Node scene = new("tools");
        scene.Add(new UIManager(scene));
        T page = UIManager.Instance!.GetDialog<T>()!;
        page.m_CloseButton?.Click.Replace(FrameLoop.Quit);
        page.Show();
    }
}
