namespace Tyrmoria.Game;

/// <summary>Calls a hero with his souls, from any dialog that shows them.</summary>
static class SoulCall
{
    /// <summary>A hero whom the player has never had, and can call now with the received souls; null if there is none.</summary>
    public static UnitData? FindCalled(IEnumerable<LootboxContentItemInfo> received) =>
        received.Where(static item => item.m_Type == LootboxContentItemInfo.Type.Material)
            .Select(static item => UnitsDataStorage.Instance.GetById(MaterialsDataStorage.Instance.GetById(item.m_Id)?.UnitId))
            .FirstOrDefault(Souls.CanCallAnew);

    /// <summary>Opens the hero's page, where he can be called, after the reward that has brought the last of his souls.</summary>
    public static void OpenPageOf(UnitData? called)
    {
        if (called is not null && Scenes.ActiveName != SceneNames.Battle && !TutorialManager.Instance.IsActive()) Navigator.Current.Open("HeroInfo", called);
    }

    /// <param name="over">the dialog in which the player calls the hero; it is locked until the reply</param>
    /// <param name="called">runs for each hero before he is presented</param>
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
