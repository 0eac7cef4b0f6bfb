/*
 * Checks which texts the client accepts for guilds, and what it says about buildings that are
 * closed or in ruins. The building tests first let Enter edit the player's JSON, then change the
 * live Player and ask Helper again. So each answer is seen before and after a mission or a repair.
 */
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class HelperTests : PlayerTest
{
    /// <summary>
    /// Brackets, hyphen and the signs ! and ? pass in a text but not in a name. The row ending in a
    /// line break matters because $ in a .NET regex also matches just before a final \n.
    /// </summary>
    [Theory]
    [InlineData("Five More Minutes", true, true)]
    [InlineData("Hello! Come in (really)?", false, true)]
    [InlineData("Two-Face", false, true)]
    [InlineData("No #tags", false, false)]
    [InlineData("Break\n", false, false)]
    [InlineData("", false, false)]
    public void Guild_texts_have_few_signs(string text, bool isName, bool isText) =>
        Assert.Equal((isName, isText), (Helper.CheckGuildNameInput(text), Helper.CheckGuildTextInput(text)));

    /// <summary>Nobody is sent to repair what no mission has opened yet.</summary>
    [Fact]
    public void A_closed_place_names_its_mission_first_and_then_its_ruins()
    {
        // The missions are emptied so that the required one is surely undone; otherwise the answer
        // could be the ruins text from the start.
        Enter(static told =>
        {
            told["base"]!["dungeons"] = false;
            told["missions"]!.AsArray().Clear();
        });
        string mission = GameData.Instance.Dungeons.RequiredMission!;
        Assert.Equal(MissionsDataStorage.Instance.OpensAfter(mission), WhatOpens());
        Player.AddCompletedMission(mission, MissionDifficulty.Normal);
        Assert.Equal(Localization.Get("need_to_repair_dungeons"), WhatOpens());

        static string WhatOpens() => Helper.GetWhatOpens(BaseBuildingType.dungeons, "need_to_repair_dungeons");
    }

    [Fact]
    public void Buildings_open_with_their_mission_or_are_repaired_already()
    {
        Enter(static told =>
        {
            told["base"]!["mine"] = false;
            told["base"]!["castle"] = false;
            told["missions"]!.AsArray().Clear();
        });
        Assert.Equal((true, false, false, true),
            (Unlocked(BaseBuildingType.market), Unlocked(BaseBuildingType.mine), Unlocked(BaseBuildingType.barracks), Unlocked(BaseBuildingType.expedition)));
        Player.AddCompletedMission(GameData.Instance.Mine.RequiredMission!, MissionDifficulty.Normal);
        Player.Base.SetBuildingRepaired(BaseBuildingType.barracks);
        // The castle was set to false like the mine, and the mine's mission doesn't open it too.
        Assert.Equal((true, true, false), (Unlocked(BaseBuildingType.mine), Unlocked(BaseBuildingType.barracks), Unlocked(BaseBuildingType.castle)));

        static bool Unlocked(BaseBuildingType type) => Helper.IsBuildingUnlocked(type);
    }
}
