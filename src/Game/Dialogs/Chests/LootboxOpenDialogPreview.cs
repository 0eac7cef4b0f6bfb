using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A chest at all stages of opening, from bursting to the summary.</summary>
sealed class LootboxOpenDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("a card", static () => Show(7), 4.2f);
        Add("bursts", static () => Show(7), 1.1f);
        Add("comes", static () => Show(7), 2.6f);
        Add("legendary", static () => Show(Legendary()), 4.2f);
        Add("all of it", static () => Show(9), 1, press: "ButtonSkip");
        Add("far more", static () => Show(30), 1, press: "ButtonSkip");
        Add("waits for its letter", static () =>
        {
            Enter();
            ScriptedLine.Use().IsSilent = true;
            Dialog<LootboxOpenDialog>().Show(Letter());
        }, 3);
    }

    /// <summary>A letter with a chest attached.</summary>
    public static MailInfo Letter() => MailInfo.Create(new JsonObject
    {
        ["id"] = "letter", ["type"] = "system", ["reference_id"] = MailboxDataStorage.Instance.Records.First().Id,
        ["readed"] = false, ["saved"] = false, ["seq"] = 1,
        ["gold"] = 0, ["crystals"] = 0, ["lootbox_id"] = LootboxesDataStorage.Instance.Records.First().Id,
        ["materials"] = new JsonArray(), ["equipments"] = new JsonArray(),
    })!;

    static void Enter()
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(("NOTIFICATIONS.CREATE", static _ => []), ("HEROES.POWER.POST", static _ => []));
    }

    static void Show(int cards)
    {
        Enter();
        Show(RewardDialogPreview.Sample(cards));
    }

    static PaymentResult Legendary()
    {
        Enter();
        return new()
        {
            m_NewMaterialsAndEquipment = [new(LootboxContentItemInfo.Type.Equipment, 0,
                EquipmentDataStorage.Instance.Records.First(static item => item.Quality == ItemQuality.Legendary).Id)]
        };
    }

    static void Show(PaymentResult reward)
    {
        Helper.AddPaymentResultToProfile(reward);
        Dialog<LootboxOpenDialog>().Show(LootboxesDataStorage.Instance.Records.First().Id, reward);
    }
}
