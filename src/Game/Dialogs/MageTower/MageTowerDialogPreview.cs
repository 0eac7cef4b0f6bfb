using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class MageTowerDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Show());
        Add("breaking", static () => Show(true), 1.4f);
        Add("broken", static () => Show(true), 1.72f);
        Add("somebody wakes", static () => Show(true), 6);
    }

    static void Show(bool isBreaking = false)
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(("MATERIALS.USE", static _ => new JsonObject { ["reward"] = new JsonObject
        {
            ["heroes"] = new JsonArray(new JsonObject { ["id"] = "new-1", ["reference_id"] = UnitsDataStorage.Instance.GetAllHeroes().First(static hero => hero.Rarity == Core.Rarity.Epic && PlayerProfile.Instance.FindHeroByGameDataId(hero.Id) is null).Id, ["level"] = 1, ["rank"] = 4 }),
        } }));
        Dialog<MageTowerDialog>().Show();
        if (isBreaking) Later.Do(0.3f, static () => SceneObjects.Find<SoulStoneView>()!.OnClickSummon(0));
    }
}
