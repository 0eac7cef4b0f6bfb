namespace Tyrmoria.Game;

/// <summary>Loot has gathered on the road.</summary>
sealed class IdleGrindIntro : Lesson
{
    public IdleGrindIntro(TutorialGroupType group) : base(group) => Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
    {
        if (!Player.IdleGrindInfo.CanCollectRewards()) return;
        Add(new ShowStoryDialogue(Lines.Road, "castle.to_battle"));
        GoToCampaign();
        Add(new ClickButton("campaign.collect").OnComplete(Report), new HearReply(), new CloseDialogsOnTop("CampaignMissionDialog"));
    }));
}
