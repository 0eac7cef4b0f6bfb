namespace Tyrmoria.Game;

sealed class LootboxContentDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("chest", static () => Open(static () => LootboxesDataStorage.Instance.GetById(FixedIds.Of("crystal_chest"))));
        Add("for sale",
            static () => Open(static () => LootboxesDataStorage.Instance.GetById(FixedIds.Of("titans_chest"))).Offer(static () => { }, Cost.Gems(90)));
        Add("thaws", static () => OpenCastle("icebound_chest 71.5"));
        Add("waits for another", static () => OpenCastle("frozen_chest closed", "frosty_chest 12"));
        Add("became ready", static () => OpenCastle("frozen_chest 0"));
        Add("haste asks", static () => OpenCastle("icebound_chest 71.5"), 1.5f, press: "ButtonBuy");
        Add("stone", static () => Open(static () => SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(FixedIds.Of("horned_stone"))));
        Add("a stone of echoes", static () =>
        {
            SamplePlayer.Enter();
            PlayerProfile.Instance.UnitsEverOpened.UnionWith(
                UnitsDataStorage.Instance.GetAllHeroes().Where(static hero => hero.Rarity == Rarity.Rare).Select(static hero => hero.Id));
            Dialog<LootboxContentDialog>().Open(SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(FixedIds.Of("champions_stone")));
        });
        Add("a stone for sale", static () =>
        {
            SamplePlayer.Enter();
            Dialog<LootboxContentDialog>().ShowCashboxLot(ShopDataStorage.Instance.Records.First(static lot => lot.MaterialId == FixedIds.Of("guild_stone")));
        });
        Add("loot", static () => Open(static () => LootsDataStorage.Instance.GetById(FixedIds.Of("item_rare"))));
    }

    /// <param name="chests">the dialog shows the first one</param>
    static void OpenCastle(params string[] chests)
    {
        SamplePlayer.Enter(player => player["lootboxes"] = SampleChests.Of(chests));
        Dialog<LootboxContentDialog>().Open(PlayerProfile.Instance.Lootboxes[0]);
    }

    static LootboxContentDialog Open(Func<object?> what)
    {
        SamplePlayer.Enter();
        LootboxContentDialog dialog = Dialog<LootboxContentDialog>();
        dialog.Open(what());
        return dialog;
    }
}
