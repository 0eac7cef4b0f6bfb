namespace Tyrmoria.Game;

sealed class LootboxContentDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("chest", static () => Open(static () => LootboxesDataStorage.Instance.GetById(FixedIds.Of("crystal_chest"))));
        Add("for sale",
            static () => Open(static () => LootboxesDataStorage.Instance.GetById(FixedIds.Of("titans_chest"))).Offer(static () => { }, Cost.Gems(90)));
        Add("stone", static () => Open(static () => SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(FixedIds.Of("horned_stone"))));
        Add("loot", static () => Open(static () => LootsDataStorage.Instance.GetById(FixedIds.Of("item_rare"))));
    }

    static LootboxContentDialog Open(Func<object?> what)
    {
        SamplePlayer.Enter();
        LootboxContentDialog dialog = Dialog<LootboxContentDialog>();
        dialog.Open(what());
        return dialog;
    }
}
