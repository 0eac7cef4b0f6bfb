using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class MailActions
{
    /// <summary>The number of letters in one reply. The client asks for more when the player has scrolled through them.</summary>
    const int Page = 50;

    /// <summary>Counts the letters. The client asks when the castle opens, so letters that are due are written first.</summary>
    [Answers("MAIL.COUNT")]
    public static JsonObject Count(ActionContext context)
    {
        context.CatchUpWithLetters();
        (int unread, int total) = context.Letters.Count(context.Player.Id, context.Now);
        JsonObject told = new() { ["unread"] = unread, ["total"] = total };
        if (context.Letters.OldestShortLived(context.Player.Id, context.Now) is { } oldest) told["nearest_cat_to_delete"] = Wire.Time(oldest);
        // The attacks that bring letters also change the player's rating, and in its pause the Arena itself answers nobody.
        context.Player.Arena.TellStanding(told);
        return told;
    }

    /// <summary>Lists the letters. Those that are due are written first. With "seq" only the letters before that one are listed.</summary>
    [Answers("MAIL.LIST")]
    public static JsonObject List(ActionContext context)
    {
        bool isFirst = !context.Payload.Has("seq");
        if (isFirst) context.CatchUpWithLetters();
        long before = isFirst ? long.MaxValue : context.Payload.Int("seq");
        return new JsonObject { ["mail"] = Wire.List(context.Letters.Of(context.Player.Id, context.Now, before, Page), letter => Tell(context, letter)) };
    }

    static JsonObject Tell(ActionContext context, Letter letter)
    {
        Gift gift = letter.Gift;
        JsonObject told = new()
        {
            ["id"] = letter.Number.ToString(CultureInfo.InvariantCulture), ["type"] = "System", ["reference_id"] = letter.ReferenceId, ["seq"] = letter.Number,
            ["created_at"] = Wire.Time(letter.Created), ["readed"] = letter.IsRead,
            ["saved"] = letter.IsSaved, ["gold"] = gift.Gold, ["crystals"] = gift.Crystals,
            ["materials"] = Wire.List(gift.Materials, static stack => new JsonObject { ["material_id"] = stack.Key, ["amount"] = stack.Value }),
            ["equipments"] = Wire.Texts(gift.Equipment), ["rewarded"] = gift.IsEmpty(),
        };
        if (gift.LootboxId is not null) told["lootbox_id"] = gift.LootboxId;
        if (letter.Meta is not { } about) return told;
        if (context.People.Find((string?)about["player_id"] ?? "") is { } person) Introduce(context, person, about);
        told["meta"] = about;
        return told;
    }

    /// <summary>
    /// Updates what a letter says about another player. The name may have changed by now, and a guest who is still waiting to join a guild has grown meanwhile.
    /// </summary>
    static void Introduce(ActionContext context, Person person, JsonObject about)
    {
        about["player_name"] = person.Name;
        if (!about.ContainsKey("level")) return;
        (about["avatar_id"], about["level"], about["rank"]) = (person.AvatarId, person.Level, person.Rating);
        about["heroes_owned"] = context.Other(person.Id).Heroes.Owned.Count;
    }

    [Answers("MAIL.READ")]
    public static JsonObject Read(ActionContext context)
    {
        foreach (string id in context.Payload.Texts("mail_ids")) context.Letters.MarkAsRead(context.Player.Id, Number(id));
        return [];
    }

    [Answers("MAIL.DELETE")]
    public static JsonObject Delete(ActionContext context)
    {
        foreach (string id in context.Payload.Texts("mail_ids")) context.Letters.Delete(context.Player.Id, Number(id));
        return [];
    }

    [Answers("MAIL.SAVE")]
    public static JsonObject Save(ActionContext context) => Keep(context, isSaved: true);

    [Answers("MAIL.UNSAVE")]
    public static JsonObject Unsave(ActionContext context) => Keep(context, isSaved: false);

    static JsonObject Keep(ActionContext context, bool isSaved)
    {
        context.Letters.Keep(context.Player.Id, Number(context.Payload.Text("mail_id")), isSaved);
        return [];
    }

    /// <summary>
    /// Gives the player what is in the letter. The client has seen that already, so it is only told what has come of it: items, heroes, the contents of the
    /// chest.
    /// </summary>
    [Answers("MAIL.REWARD")]
    public static JsonObject Claim(ActionContext context)
    {
        if (context.Letters.Find(context.Player.Id, Number(context.Payload.Text("mail_id")), context.Now) is not { } letter || letter.Gift.IsEmpty())
            throw new RefusedException(ErrorCode.NothingInLetter, "nothing lies in this letter");
        Reward things = new();
        letter.Gift.AddThingsTo(things, context.Dice);
        BringKeys(context, letter.Gift);
        JsonObject given = things.Give(context.Player), reply = new() { ["equipment"] = given["equipment"]!.DeepClone() };
        if (given["heroes"] is JsonArray { Count: > 0 } heroes)
            reply["soul"] = new JsonObject { ["heroes"] = heroes.DeepClone(), ["equipment"] = new JsonArray() };
        if (letter.Gift.LootboxId is not null)
        {
            Reward chest = new();
            letter.Gift.OpenChestInto(chest, context.Dice);
            reply["lootbox"] = chest.Give(context.Player);
        }
        Finish(context, letter);
        context.Player.Account.TakeTitles(letter.Gift.Titles, reply);
        return reply;
    }

    [Answers("MAIL.REWARD.ALL")]
    public static JsonObject ClaimAll(ActionContext context)
    {
        Reward all = new();
        List<string> avatars = [], titles = [];
        foreach (Letter letter in context.Letters.Of(context.Player.Id, context.Now).Where(static letter => !letter.Gift.IsEmpty()))
        {
            letter.Gift.AddThingsTo(all, context.Dice);
            BringKeys(context, letter.Gift);
            letter.Gift.OpenChestInto(all, context.Dice);
            avatars.AddRange(letter.Gift.Avatars);
            context.Player.Account.Avatars.UnionWith(letter.Gift.Avatars);
            titles.AddRange(letter.Gift.Titles);
            bool isToRead = MailboxDataStorage.Instance.GetById(letter.ReferenceId)?.StaysToBeRead(letter.IsRead) == true;
            if (isToRead || letter.IsSaved) context.Letters.TakeGift(context.Player.Id, letter.Number);
            else context.Letters.Delete(context.Player.Id, letter.Number);
            if (!isToRead) context.Letters.MarkAsRead(context.Player.Id, letter.Number);
        }
        JsonObject reward = all.Give(context.Player);
        reward["avatars"] = Wire.Texts(avatars);
        JsonObject reply = new() { ["reward"] = reward };
        context.Player.Account.TakeTitles(titles, reply);
        return reply;
    }

    /// <summary>Guild keys aren't kept in the player's bags: they go into the guild's chest.</summary>
    static void BringKeys(ActionContext context, Gift gift)
    {
        foreach ((string id, int amount) in gift.Materials)
            if (MaterialsDataStorage.Instance.GetById(id)?.MaterialType == MaterialType.GuildKey)
                context.Player.Membership.KeptKeys += amount;
        if (context.Guild is { } guild) GuildRules.BringKept(context, guild, context.Player);
    }

    static void Finish(ActionContext context, Letter letter)
    {
        context.Player.Account.Avatars.UnionWith(letter.Gift.Avatars);
        if (letter.IsSaved || HasWords(letter)) context.Letters.TakeGift(context.Player.Id, letter.Number);
        else context.Letters.Delete(context.Player.Id, letter.Number);
    }

    static bool HasWords(Letter letter) => MailboxDataStorage.Instance.GetById(letter.ReferenceId)?.HasWords == true;

    static long Number(string id) =>
        long.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out long number)
            ? number : throw RefusedException.NotUnderstood("a letter's id is a number");
}
