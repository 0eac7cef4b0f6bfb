using Tyrmoria.Core;

namespace Tyrmoria.Game;

sealed class QuestsDialogPreview : Preview
{
    static readonly ItemLook s_Gold = new("i_gold") { Name = "Gold", Description = "Everybody takes it, even the Hollow." };
    static readonly ItemLook s_Crystals = new("i_crystals", ItemQuality.Uncommon) { Name = "Crystals", Description = "Warmth that turned hard. Rare and useful." };
    static readonly ItemLook s_Renown = new("i_renown", ItemQuality.Uncommon) { Name = "Renown", Description = "How far people talk about your castle." };
    static readonly ItemLook s_Stone = new("i_horned_stone", ItemQuality.Epic) { Name = "Horned Stone", Kind = "Soul stone", Description = "A Vortan sleeps in it. It hums." };
    static readonly ItemLook s_Laurel = new("i_laurel", ItemQuality.Rare) { Name = "Laurel", Description = "Won in the Arena. Slightly chewed." };

    static ItemLook Of(ItemLook item, int amount) => item with { Amount = amount.ToString(System.Globalization.CultureInfo.InvariantCulture) };

    sealed class Book(QuestModel[] quests) : IQuestBook
    {
        public IReadOnlyList<QuestModel> Quests(QuestsDialog.TabType tab) => tab == QuestsDialog.TabType.Weekly ? [] : quests;
        public TimeSpan TimeToRefresh => new(7, 42, 15);

        public IReadOnlyList<LoginDayModel> Calendar { get; } =
            [.. Enumerable.Range(1, 30).Select(static day => new LoginDayModel(day, Reward(day), day < 9, day == 9, day == 30))];

        static ItemLook Reward(int day) => day % 10 == 0 ? Of(s_Stone, 1) : day % 4 == 0 ? Of(s_Laurel, day) : day % 3 == 0 ? Of(s_Crystals, day * 5) : Of(s_Gold, day * 250);

        public void Claim(QuestModel quest) => quests[Array.IndexOf(quests, quest)] = quest with { IsClaimed = true };
        public void Go(QuestModel quest) => UIManager.Instance!.ShowNotifyPopup("In the game this leads to where the quest is done.");
        public void Collect(LoginDayModel day) { }
    }

    static readonly QuestModel[] s_Quests =
    [
        new("Raise heroes", "Level up heroes 10 times", "i_book", 6, 10, [Of(s_Gold, 800), Of(s_Renown, 40)], CanGo: true),
        new("Wake somebody", "Open one soul stone in the Mage Tower", "i_soul_stone", 1, 1, [Of(s_Stone, 1), Of(s_Gold, 500), Of(s_Renown, 40)], CanGo: true),
        new("Something for the kitchen", "Buy 1 thing at the Market", "i_cart", 1, 1, [], IsClaimed: true),
        new("Loot on the road", "Collect the road loot 2 times", "i_wooden_chest", 2, 2, [Of(s_Crystals, 10), Of(s_Renown, 120)], CanGo: true),
        new("Show the neighbours", "Fight 3 battles in the Arena", "i_cup", 1, 3, [Of(s_Laurel, 1), Of(s_Gold, 600)], CanGo: true),
    ];

    static void Show(QuestsDialog.TabType tab, QuestModel[] quests)
    {
        Dialog<QuestsDialog>().Book = new Book([.. quests]);
        Dialog<QuestsDialog>().Show(tab);
    }

    protected override void Describe()
    {
        Add("daily", () => Show(QuestsDialog.TabType.Daily, s_Quests));
        Add("calendar", () => Show(QuestsDialog.TabType.Login, s_Quests));
        Add("a reward explained", () => Show(QuestsDialog.TabType.Daily, s_Quests), press: "RewardItems");
        Add("a reward claimed", () => Show(QuestsDialog.TabType.Daily, s_Quests), press: "ButtonGoDone");
        Add("empty", () => Show(QuestsDialog.TabType.Weekly, s_Quests));
        Add("many", () => Show(QuestsDialog.TabType.Main, [.. Enumerable.Repeat(s_Quests, 40).SelectMany(static quests => quests)]));
    }
}
