/*
 * Prepares sample players and shows the hero collection and the dialog for more room with them.
 * Each entry enters the sample state first, some with a function that rewrites its JSON, and shows
 * the dialog afterwards, so that it is filled from the prepared data.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class HeroesCollectionDialogPreview : Preview
{
    static void Open(Action<JsonObject>? change = null)
    {
        SampleHeroes.Enter(change);
        Dialog<HeroesCollectionDialog>().Show();
    }

    /// <summary>The player has a single hero, who is in the squad.</summary>
    static void BeginAnew(JsonObject told)
    {
        // A JSON node can have only one parent, so it must be cloned before it goes into another
        // array.
        JsonNode wil = told["units"]!.AsArray().First(static hero => (string?)hero!["id"] == "hero-wil")!.DeepClone();
        told["units"] = new JsonArray(wil);
        told["all_units_ever_been"] = new JsonArray(wil["reference_id"]!.DeepClone());
        // The squad refers to heroes by id, so it must name the one who is left in units.
        told["armies"] = new JsonArray(new JsonObject
        {
            ["armyId"] = 0, ["units"] = new JsonArray(new JsonObject { ["hero_id"] = "hero-wil", ["squad_index"] = 0 })
        });
    }

    /// <summary>The player has only the heroes of the squad, and a second one of each kind.</summary>
    static void Double(JsonObject told)
    {
        JsonArray squad = [.. told["armies"]![0]!["units"]!.AsArray()
            .Select(member => told["units"]!.AsArray().First(hero => (string?)hero!["id"] == (string?)member!["hero_id"])!.DeepClone())];
        // The loop adds to the squad, so it runs over a copy: changing the array while enumerating
        // it would throw.
        foreach (JsonNode? hero in squad.ToArray())
        {
            // The id must differ for the echo to be a hero of his own: hero-wil would become
            // hero-wil-echo. The armies aren't changed, so echoes stay outside the squad.
            JsonNode echo = hero!.DeepClone();
            (echo["id"], echo["level"]) = ($"{echo["id"]}-echo", 1);
            squad.Add(echo);
        }
        told["units"] = squad;
    }

    protected override void Describe()
    {
        Add("mine", static () => Open());
        Add("a newcomer far below", static () =>
        {
            SampleHeroes.Enter();
            // The last one at rest is the weakest and stands at the very end of the list.
            UnitInfo newcomer = ArmyCollectionView.AtRest().Last();
            // Other new heroes must go first, as the button leads to the first one found.
            UINotificationsManager.Instance.ClearNewHeroesNotifications();
            UINotificationsManager.Instance.AddNewHeroNotification(newcomer.m_DbId!);
            Dialog<HeroesCollectionDialog>().Show();
        });
        Add("echoes", static () => Open(Double));
        Add("everybody", static () =>
        {
            Open();
            // Has to follow Open, because showing the dialog selects tab 0.
            Dialog<HeroesCollectionDialog>().OnTabClick(1);
        });
        Add("first_day", static () => Open(BeginAnew));
        Add("somebody_waits", static () =>
        {
            SampleHeroes.Enter(BeginAnew);
            // Adds as many souls as the call needs; materials that need none are passed over.
            MaterialData soul = MaterialsDataStorage.Instance.Records.First(static material => material.UnitId == Cast.Saril && Souls.Needed(material) > 0);
            PlayerProfile.Instance.Inventory.AddMaterial(soul.Id, Souls.Needed(soul));
            Dialog<HeroesCollectionDialog>().Show();
        });
    }
}

sealed class ExpandHeroesCollectionDialogPreview : Preview
{
    protected override void Describe() => Add("prices", static () =>
    {
        SampleHeroes.Enter();
        Dialog<HeroesCollectionDialog>().Show();
        Dialog<ExpandHeroesCollectionDialog>().Show();
    });
}
