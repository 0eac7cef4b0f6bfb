using System.Text;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A text without its tags, and the index from which each look applies. Known tags: colour (<c>&lt;color=#ff0000&gt;</c> or a name),
/// <c>&lt;font="…" material="…"&gt;</c>, <c>&lt;link="…"&gt;</c> and <c>&lt;br&gt;</c>. Anything else is text.
/// </summary>
sealed class RichText
{
    readonly List<(int Start, TextLook Look)> m_Spans = [];

    RichText(string plain) => Plain = plain;

    public string Plain { get; private set; }
    public IReadOnlyList<(int Start, TextLook Look)> Spans => m_Spans;

    public static RichText None(string text, TextLook look)
    {
        RichText markup = new(text);
        markup.m_Spans.Add((0, look));
        return markup;
    }

    public static RichText Read(string text, TextLook look)
    {
        if (!text.Contains('<')) return None(text, look);
        RichText markup = new("");
        StringBuilder plain = new(text.Length);
        Stack<(string Tag, TextLook Before)> open = new();
        markup.m_Spans.Add((0, look));
        int at = 0;
        while (at < text.Length)
        {
            int start = text.IndexOf('<', at);
            int end = start < 0 ? -1 : text.IndexOf('>', start);
            if (end < 0) break;
            plain.Append(text, at, start - at);
            ReadOnlySpan<char> tag = text.AsSpan(start + 1, end - start - 1);
            if (Apply(tag, look, open, plain) is { } next)
            {
                if (next != look) markup.m_Spans.Add((plain.Length, next));
                look = next;
            }
            else
            {
                // Only the bracket is taken as text, because a real tag may follow ("a < b <color=red>").
                plain.Append('<');
                at = start + 1;
                continue;
            }
            at = end + 1;
        }
        plain.Append(text, at, text.Length - at);
        markup.Plain = plain.ToString();
        return markup;
    }

    public void Capitalise() => Plain = Capitals.Of(Plain);

    /// <summary>The look after this tag; null if it isn't a tag.</summary>
    static TextLook? Apply(ReadOnlySpan<char> tag, TextLook look, Stack<(string Tag, TextLook Before)> open, StringBuilder plain)
    {
        if (tag is "br") { plain.Append('\n'); return look; }
        if (tag.StartsWith("/"))
        {
            if (open.Count == 0 || !tag[1..].SequenceEqual(open.Peek().Tag)) return null;
            return open.Pop().Before;
        }
        int sign = tag.IndexOf('=');
        if (sign < 0) return null;
        string name = tag[..sign].ToString();
        string value = Value(tag[(sign + 1)..]);
        TextLook? next = name switch
        {
            "color" => Theme.TryColour(value) is { } colour ? look with { Colour = colour, Bottom = null } : null,
            "font" => Theme.Material(MaterialOf(tag), look),
            "link" => look with { Link = value },
            _ => null,
        };
        if (next is not null) open.Push((name, look));
        return next;
    }

    static string MaterialOf(ReadOnlySpan<char> tag)
    {
        int at = tag.IndexOf("material=");
        return at < 0 ? "" : Value(tag[(at + "material=".Length)..]);
    }

    /// <summary>A value in quotes ends at the closing one, any other value at a space.</summary>
    static string Value(ReadOnlySpan<char> text)
    {
        bool isQuoted = text.StartsWith("\"");
        if (isQuoted) text = text[1..];
        int end = text.IndexOf(isQuoted ? '"' : ' ');
        return (end < 0 ? text : text[..end]).ToString();
    }
}
