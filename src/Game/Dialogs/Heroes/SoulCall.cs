namespace Tyrmoria.Game;

/// <summary>Souls become their hero, from wherever the player reads of them.</summary>
static class SoulCall
{
    /// <summary>Somebody new, for whom these souls were the last that were missing.</summary>
    public static UnitData? FindCalled(IEnumerable<LootboxContentItemInfo> received) =>
        received.Where(static item => item.m_Type == LootboxContentItemInfo.Type.Material)
            .Select(static item => UnitsDataStorage.Instance.GetById(MaterialsDataStorage.Instance.GetById(item.m_Id)?.UnitId))
            .FirstOrDefault(Souls.CanCallAnew);

    /// <summary>He is called on his page, after whatever has brought the last of his souls.</summary>
    public static void OpenPageOf(UnitData? called)
    {
        if (called is not null && Scenes.ActiveName != SceneNames.Battle && !TutorialManager.Instance.IsActive()) Navigator.Current.Open("HeroInfo", called);
    }

    /// <param name="over">where he presses; it waits for the answer</param>
    /// <param name="called">runs before the hero enters</param>
    public static void Call(MaterialPlayerItem souls, BaseDialog over, Action<UnitInfo>? called = null)
    {
        if (!Souls.AreEnough(souls))
        {
            Navigator.Current.Toast(Localization.Format("need_souls_to_unlock_hero", Souls.Needed(souls.m_Data)));
            return;
        }
        if (!PlayerProfile.Instance.EnoughSlotsForHeroes(1))
        {
            Navigator.Current.Open("ExpandHeroesCollection");
            return;
        }
        over.Waiting.Hold();
        Souls.TryCall(souls, heroes =>
        {
            over.Waiting.End();
            foreach (UnitInfo hero in heroes)
            {
                called?.Invoke(hero);
                UIManager.Instance?.GetDialog<NewHeroDialog>()?.Show(hero.GetData()!);
            }
        });
    }
}
