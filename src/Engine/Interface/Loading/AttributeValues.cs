using System.Globalization;
using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>Reads the text of an attribute as a value of the property's type.</summary>
static class AttributeValues
{
    public static object Read(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return text;
        if (type == typeof(bool)) return text switch { "yes" => true, "no" => false, _ => throw Expected("yes or no", text) };
        if (type == typeof(int)) return int.TryParse(text, CultureInfo.InvariantCulture, out int whole) ? whole : throw Expected("a whole number", text);
        if (type == typeof(float)) return Number(text);
        if (type == typeof(Length)) return Length.Parse(text) ?? throw Expected("a number, a share like 50% or fill", text);
        if (type == typeof(Vector2)) return Numbers(text, 2) is [var x, var y] ? new Vector2(x, y) : throw Expected("two numbers", text);
        if (type == typeof(Padding)) return Pad(text);
        if (type.IsEnum) return Member(type, text);
        throw new ArgumentException($"{type.Name} cannot be written in a layout");
    }

    static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value)
            ? value : throw Expected("a number", text);

    static float[] Numbers(string text, int most)
    {
        float[] numbers = [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Number)];
        return numbers.Length <= most ? numbers : throw Expected($"at most {most} numbers", text);
    }

    static Padding Pad(string text) => Numbers(text, 4) switch
    {
        [var all] => all,
        [var down, var across] => new Padding(down, across, down, across),
        [var top, var right, var bottom, var left] => new Padding(top, right, bottom, left),
        _ => throw Expected("one, two or four numbers", text),
    };

    /// <summary>"bottom-left" is the member BottomLeft, "bottom left" are the flags Bottom and Left.</summary>
    static object Member(Type type, string text)
    {
        string name = text.Replace("-", "").Replace(' ', ',');
        if (!char.IsDigit(name.FirstOrDefault()) && Enum.TryParse(type, name, ignoreCase: true, out object? value)) return value!;
        throw Expected($"one of: {string.Join(", ", Enum.GetNames(type).Select(Attributes.Hyphenated))}", text);
    }

    static ArgumentException Expected(string what, string text) => new($"expected {what}, not '{text}'");
}
