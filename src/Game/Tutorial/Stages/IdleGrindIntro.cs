namespace Tyrmoria.Game;

/// <summary>Leaves the player free in the castle, and explains the idle loot when the campaign is opened.</summary>
sealed class IdleGrindIntro : Lesson
{
    public IdleGrindIntro(TutorialGroupType group) : base(group) => Add(new EnterScene(SceneNames.Castle), new ComeHome().OnComplete(() =>
    {
        if (!CanOpen("Campaign")) return;
        Add(new VisitCampaign().OnComplete(() =>
        {
            if (!Player.IdleGrindInfo.CanCollectRewards()) return;
            Offer(Lines.Road, "campaign.loot", () =>
            {
                Report();
                Add(new HearReply(), new CloseDialogsOnTop(VisitCampaign.Page));
            }, static () => { });
        }));
    }));
}
