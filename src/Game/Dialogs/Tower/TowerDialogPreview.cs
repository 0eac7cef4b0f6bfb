/*
 * Previews the Tower dialog in different states of a season. Show writes the season into the
 * sample profile, prepares the replies for buying energy and claiming a gift, and only then opens
 * the dialog, which reads the profile as it opens. ShowGift goes on from there and selects a gift
 * door.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class TowerDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("on the meadow", static () => Show(0, 100));
        Add("a floor with rules", static () => Show(11, 64));
        Add("a great boss", static () => Show(59, 64));
        Add("a gift", static () => ShowGift(won: 5));
        // The gift's Order is 4 and only four floors are won, so the dialog adds that this gift
        // opens floor 6.
        Add("a gift that leads up", static () => ShowGift(won: 4));
        Add("fights left out", static () => Show(10, 64, static stage => stage.Order is 4 or 9 && !stage.IsBonusStage()));
        Add("at the top, no energy", static () => Show(100, 3));
        Add("more energy", static () => Show(11, 64), press: "EnergyText");
        Add("how energy comes back", static () => Show(11, 64), press: "EnergyTimer");
    }

    /// <summary>On the fifth floor.</summary>
    static void ShowGift(int won)
    {
        Show(won, 30);
        // Comes after Show, because the dialog selects a door by itself when it opens.
        Dialog<TowerDialog>().SetupStageInfoView(Stage(5, isBonus: true));
    }

    /// <summary>
    /// Floors count from 1 here but Order counts from 0, so floor 5 has Order 4. First throws if
    /// the floor has no such door.
    /// </summary>
    static TowerStageData Stage(int floor, bool isBonus) =>
        TowerStagesDataStorage.Instance.Records.First(stage => stage.Order == floor - 1 && stage.IsBonusStage() == isBonus);

    /// <param name="floors">won in this season</param>
    /// <param name="isOpen">which doors were left out; by default the gift on the highest floor</param>
    static void Show(int floors, int energy, Func<TowerStageData, bool>? isOpen = null)
    {
        SamplePlayer.Enter(profile =>
        {
            profile["the_tower"]!["tower_energy"] = energy;
            profile["the_tower"]!["tower_update_energy_ts"] = "2026-05-14T18:00:00Z";
            // With no floor won the list stays empty, as Stage(0) would look for Order -1.
            profile["the_tower"]!["relevant_stages"] = floors == 0 ? [] : new JsonArray(Stage(floors, isBonus: false).Id);
            profile["the_tower"]!["aval_stages"] = new JsonArray([.. TowerStagesDataStorage.Instance.Records
                .Where(isOpen ?? (stage => stage.Order == floors - 1 && stage.IsBonusStage())).Select(static stage => (JsonNode?)stage.Id)]);
        });
        JsonObject tower = new() { ["tower_energy"] = 100, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" };
        // Each reply gets its own clone, because a JSON node can have only one parent and a second
        // reply could not take the same one.
        ScriptedLine.Use(
            ("THE_TOWER.BUY_ENERGY", _ => new JsonObject { ["the_tower"] = tower.DeepClone() }),
            ("THE_TOWER.CLAIM.REWARD", _ => new JsonObject { ["the_tower"] = tower.DeepClone(), ["reward"] = new JsonObject { ["gold"] = 2400 } }));
        Dialog<TowerDialog>().Show();
    }
}
