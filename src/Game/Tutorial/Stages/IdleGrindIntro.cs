namespace Tyrmoria.Game;

/// <summary>Explains the idle loot when the player opens the campaign by himself. Until then he is free in the castle.</summary>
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
