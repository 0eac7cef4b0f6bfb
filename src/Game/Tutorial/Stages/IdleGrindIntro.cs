namespace Tyrmoria.Game;

/// <summary>Loot has gathered on the road. It is told of when the player comes there by himself: until then the castle is his.</summary>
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
