using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public sealed class MarketTests()
    : PlayerTest(("SOUL.MARKET.LOTS", static _ => s_Goods.DeepClone().AsObject()), ("SOUL.MARKET.BUY", static _ => s_Bought.DeepClone().AsObject()))
{
    static JsonObject s_Goods = [], s_Bought = [];

    /// <summary>A server may send somebody along with the first of his souls.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Souls_come_once_and_bring_whoever_comes_with_them(bool isKnown)
    {
        MaterialData soul = MaterialsDataStorage.Instance.Records
            .First(soul => soul.MaterialType == MaterialType.Soul && UnitsDataStorage.Instance.GetById(soul.UnitId) is not null
                && Player.FindHeroByGameDataId(soul.UnitId) is not null == isKnown);
        s_Goods = new()
        {
            ["items"] = new JsonArray(new JsonObject
            {
                ["slot"] = 0, ["material_id"] = soul.Id, ["material_amount"] = 7, ["loot_amount"] = 0, ["gold"] = 1, ["crystals"] = 0, ["available"] = true
            }),
            ["soul_market_refresh_time"] = "2026-05-15T00:00:00Z", ["soul_market_refresh_step"] = 0,
        };
        s_Bought = isKnown ? [] : new()
        {
            ["soul"] = new JsonObject
            {
                ["heroes"] = new JsonArray(new JsonObject { ["id"] = "new", ["reference_id"] = soul.UnitId }), ["equipment"] = new JsonArray()
            }
        };
        MarketManager.Instance.Reset();
        MarketManager.Instance.TryUpdateAssortment(MarketViewMode.Soul);
        Answer();
        List<int> shown = [];
        int souls = Player.Inventory.GetMaterialsAmount(soul.Id);
        Assert.True(MarketManager.Instance.TryBuy(MarketViewMode.Soul,
            MarketManager.Instance.GetAssortment(MarketViewMode.Soul)![0]!, bought => shown.Add(bought.m_NewHeroes.Count)));
        Answer();
        Assert.Equal([isKnown ? 0 : 1], shown);
        Assert.Equal((souls + 7, !isKnown), (Player.Inventory.GetMaterialsAmount(soul.Id), Player.GetHero("new") is not null));
    }
}
