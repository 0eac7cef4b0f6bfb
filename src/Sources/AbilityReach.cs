using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tyrmoria.Core;

namespace Tyrmoria.Sources;

/// <summary>
/// Which units an ability reaches: "self", "3 weakest enemies", "enemies 4 around foe", "enemies line 9[below 30%]". In the tables, the target is the unit
/// that the ability is aimed at, and the objects are the units that it affects there.
/// </summary>
sealed partial class AbilityReach
{
    const double ConeAngle = 90, LineWidth = 2;

    AbilityEffectShapeType m_Shape = AbilityEffectShapeType.Point;
    double? m_Radius, m_Angle, m_Width, m_Height;
    int? m_MaxObjects;
    JsonObject m_Target = Self();
    JsonObject m_Object = Subject();

    public static AbilityReach Read(string whom)
    {
        if (Around().Match(whom) is { Success: true } around)
            return new AbilityReach
            {
                m_Shape = AbilityEffectShapeType.Circle,
                m_Radius = Number(around, 2),
                m_Target = One(around.Groups[3].Value),
                m_Object = Side(around.Groups[1].Value)
            };

        string condition = "";
        if (Condition().Match(whom) is { Success: true } match) (whom, condition) = (match.Groups[1].Value, match.Groups[2].Value);

        if (Area().Match(whom) is { Success: true } area)
        {
            bool isCone = area.Groups[2].Value == "cone";
            double size = Number(area, 3);
            return new AbilityReach
            {
                m_Shape = isCone ? AbilityEffectShapeType.Cone : AbilityEffectShapeType.Rect,
                m_Radius = isCone ? size : null,
                m_Angle = isCone ? ConeAngle : null,
                m_Width = isCone ? null : size,
                m_Height = isCone ? null : LineWidth,
                m_Target = isCone ? Self() : One("foe"),
                m_Object = With(Side(area.Groups[1].Value), condition)
            };
        }
        if (All().Match(whom) is { Success: true } all)
            return new AbilityReach { m_Shape = AbilityEffectShapeType.Global, m_Object = With(Side(all.Groups[1].Value), condition) };
        if (Some().Match(whom) is { Success: true } some)
            return new AbilityReach
            {
                m_Shape = AbilityEffectShapeType.Global,
                m_MaxObjects = (int)Number(some, 1),
                m_Object = With(Priority(Side(some.Groups[3].Value), some.Groups[2].Value), condition)
            };
        return new AbilityReach { m_Target = With(One(whom), condition) };
    }

    /// <summary>
    /// The reached unit leaps to another one. For a leap the tables swap the roles: the reached unit is the target, and the other one is the object.
    /// </summary>
    public static AbilityReach Pull(string whom, string to) => new()
    {
        m_Shape = AbilityEffectShapeType.Global,
        m_MaxObjects = 1,
        m_Target = One(whom),
        m_Object = One(to)
    };

    public JsonObject ToJson()
    {
        JsonObject json = new() { ["shape"] = (int)m_Shape };
        if (m_Shape == AbilityEffectShapeType.Rect) json["aim_to_target"] = true;
        json["radius"] = List(m_Radius);
        json["angle"] = List(m_Angle);
        json["width"] = List(m_Width);
        json["height"] = List(m_Height);
        json["max_objects"] = List(m_MaxObjects);
        json["target"] = m_Target;
        json["object"] = m_Object;
        return json;
    }

    /// <summary>A single unit: "self", "foe", "other", "fallen ally", "weakest ally[hurt]".</summary>
    static JsonObject One(string whom)
    {
        if (Condition().Match(whom) is { Success: true } match) return With(One(match.Groups[1].Value), match.Groups[2].Value);
        switch (whom)
        {
            case "self": return Self();
            case "foe": return Priority(Side("enemy"), "nearest");
            case "fallen ally": return Subject(("status", (int)AbilityEffectSubjectStatusType.Dead));
            case "other":
                return Subject(("condition", (int)AbilityEffectSubjectConditionType.TriggeredUnit),
                    ("affiliation", (int)AbilityEffectSubjectAffiliationType.Any), ("status", (int)AbilityEffectSubjectStatusType.Any));
        }
        if (whom.Split(' ') is [string priority, "ally" or "enemy"] && whom.Split(' ')[1] is { } side) return Priority(Side(side), priority);
        throw new FormatException($"nobody knows who '{whom}' is");
    }

    static JsonObject Self() => Subject(("condition", (int)AbilityEffectSubjectConditionType.Self));

    static JsonObject Side(string word) =>
        word is "enemy" or "enemies" ? Subject(("affiliation", (int)AbilityEffectSubjectAffiliationType.Enemy)) : Subject();

    static JsonObject Priority(JsonObject subject, string word)
    {
        AbilityEffectSubjectPriorityType priority = word switch
        {
            "random" => AbilityEffectSubjectPriorityType.Random,
            "nearest" => AbilityEffectSubjectPriorityType.Nearest,
            "farthest" => AbilityEffectSubjectPriorityType.Farthest,
            "weakest" => AbilityEffectSubjectPriorityType.MinHp,
            "toughest" => AbilityEffectSubjectPriorityType.MaxDef,
            "strongest" => AbilityEffectSubjectPriorityType.MaxPower,
            "deadliest" => AbilityEffectSubjectPriorityType.MaxDps,
            _ => throw new FormatException($"nobody can be the '{word}'")
        };
        if (priority != AbilityEffectSubjectPriorityType.Random) subject["priority"] = (int)priority;
        return subject;
    }

    static JsonObject With(JsonObject subject, string condition)
    {
        if (condition.Length == 0) return subject;
        if (Enum.TryParse(condition, ignoreCase: true, out UnitRace race))
        {
            subject["condition_race"] = new JsonArray((int)race);
            return subject;
        }
        if (Below().Match(condition) is { Success: true } below)
        {
            subject["condition_state"] = new JsonArray((int)AbilityConditionState.HpBelow);
            subject["condition_value"] = LevelValues.Fixed(Number(below, 1) / 100);
            return subject;
        }
        subject["condition_state"] = new JsonArray((int)(condition switch
        {
            "hurt" => AbilityConditionState.NotFullHp,
            "summoned" => AbilityConditionState.Summon,
            _ => Array.Find(ImpactKinds.All, kind => kind.Adjective == condition)?.Condition ?? throw new FormatException($"nobody can be '{condition}'")
        }));
        return subject;
    }

    static JsonObject Subject(params ReadOnlySpan<(string Key, int Value)> values)
    {
        JsonObject subject = new() { ["condition_value"] = LevelValues.None };
        foreach ((string key, int value) in values) subject[key] = value;
        return subject;
    }

    static JsonArray List(double? value) => value is { } number ? LevelValues.Fixed(number) : LevelValues.None;

    static double Number(Match match, int group) => double.Parse(match.Groups[group].Value, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"^(allies|enemies) ([\d.]+) around (.+)$")] private static partial Regex Around();
    [GeneratedRegex(@"^(allies|enemies) (cone|line) ([\d.]+)$")] private static partial Regex Area();
    [GeneratedRegex(@"^all (allies|enemies)$")] private static partial Regex All();
    [GeneratedRegex(@"^(\d+) (\w+) (allies|enemies)$")] private static partial Regex Some();
    [GeneratedRegex(@"^(.+)\[(.+)\]$")] private static partial Regex Condition();
    [GeneratedRegex(@"^below ([\d.]+)%$")] private static partial Regex Below();
}
