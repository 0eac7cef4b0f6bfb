using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class HelperTests : PlayerTest
{
    [Theory]
    [InlineData("Five More Minutes", true, true)]
    [InlineData("Hello! Come in (really)?", false, true)]
    [InlineData("Two-Face", false, true)]
    [InlineData("No #tags", false, false)]
    [InlineData("Break\n", false, false)]
    [InlineData("", false, false)]
    public void Guild_texts_have_few_signs(string text, bool isName, bool isText) =>
        Assert.Equal((isName, isText), (Helper.CheckGuildNameInput(text), Helper.CheckGuildTextInput(text)));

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
        Assert.Equal((true, true, false), (Unlocked(BaseBuildingType.mine), Unlocked(BaseBuildingType.barracks), Unlocked(BaseBuildingType.castle)));

        static bool Unlocked(BaseBuildingType type) => Helper.IsBuildingUnlocked(type);
    }
}
