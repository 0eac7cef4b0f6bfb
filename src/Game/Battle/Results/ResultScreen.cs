namespace Tyrmoria.Game;

/// <summary>
/// What a result dialog shows. Places without a button stay empty. The way home stands at the lower left and the statistics above it, because
/// players press a place that they know without reading.
/// </summary>
sealed record ResultScreen
{
    /// <summary>In place of the great word, where nobody wins or loses.</summary>
    public string? Word { get; init; }

    /// <summary>The line below the great word.</summary>
    public required string Text { get; init; }

    /// <summary>Who goes on standing, hurt as he is.</summary>
    public EnemyLeft? Enemy { get; init; }

    /// <summary>What a fight has done that was not fought to be won. It stands where others are told how to get stronger.</summary>
    public ResultFact[] Facts { get; init; } = [];

    public ResultButton? UpLeft { get; init; }
    public ResultButton? MiddleLeft { get; init; }
    public ResultButton? BottomLeft { get; init; }
    public ResultButton? UpRight { get; init; }
    public ResultButton? BottomRight { get; init; }

    /// <summary>Harder ways earn their stars.</summary>
    public bool HasStars { get; init; }

    /// <summary>What the account has gained; it is booked already.</summary>
    public int Experience { get; init; }

    /// <summary>What a fight against another player has brought, if it brought anything.</summary>
    public ArenaGain? Gain { get; init; }

    /// <summary>The mission that the button at the lower right leads to, for a comparison of powers.</summary>
    public MissionData? Next { get; init; }
    public MissionDifficulty Difficulty { get; init; }

    /// <summary>To be shown when the player has seen the rest.</summary>
    public PaymentResult? Reward { get; init; }
    public RewardSource Source { get; init; } = RewardSource.Campaign;
}

/// <param name="Name">what was counted</param>
/// <param name="Note">beside it, if there is more to say</param>
sealed record ResultFact(string Name, string Value, string? Note = null)
{
    /// <summary>Things in place of a number.</summary>
    public IReadOnlyList<ResultThing> Things { get; init; } = [];
}

sealed record ResultThing(string? Icon, string Amount, string Tip)
{
    public static ResultThing[] Of(IEnumerable<(MaterialData Material, int Amount)> materials) =>
        [.. materials.Select(
            static line => new ResultThing(Cost.Of(line.Material, line.Amount).Icon, UIHelper.FormatLongNumber(line.Amount), line.Material.GetFullName()))];

    /// <summary>What a letter brings when a great boss falls, or has fallen.</summary>
    public static ResultThing[] EachFall(BossGain gain)
    {
        ResultThing[] things = Of(gain.EachFall.Select(line => (line.Material, line.Amount * Math.Max(1, gain.Paid))));
        return gain.Chest is { } chest ? [.. things, Of(chest)] : things;
    }

    public static ResultThing Of(LootboxData chest) => new(ResourcesHelper.GetSprite(chest.GetIconPath()), "", Localization.Get(chest.Name ?? ""));
}
