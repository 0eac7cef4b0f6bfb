using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Stands where the castle will be: what opens first, and where a battle leads back to.</summary>
sealed class ShowroomScene : Scene
{
    public static void Register() => Scenes.Register(SceneNames.Castle, static () => new ShowroomScene());

    protected override void Open() => Preview.Show(Preview.Find("Showroom")!);
}
