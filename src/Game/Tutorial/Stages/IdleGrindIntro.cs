namespace Tyrmoria.Game;

/// <summary>Loot has gathered on the road. The way there is known, so its page opens by itself.</summary>
sealed class IdleGrindIntro : Lesson
{
    const string Page = "CampaignMissionDialog";

    public IdleGrindIntro(TutorialGroupType group) : base(group) => Add(new EnterScene(SceneNames.Castle), new ComeHome().OnComplete(() =>
    {
        if (!Player.IdleGrindInfo.CanCollectRewards() || !CanOpen("Campaign")) return;
        Navigator.Current.Open("Campaign");
        Add(new ShowDialog(Page).OnComplete(() => Offer(Lines.Road, "campaign.loot", () =>
        {
            Report();
            Add(new HearReply(), new CloseDialogsOnTop(Page));
        }, static () => { })));
    }));
}
