namespace Tyrmoria.Engine;

/// <summary>The tags of layout files, and what each of them makes.</summary>
static class WidgetTags
{
    static readonly SortedDictionary<string, Func<Widget>> s_Tags = new(StringComparer.Ordinal)
    {
        // what places things
        ["row"] = static () => new Box { Flow = Flow.Row, Gap = 8 },
        ["column"] = static () => new Box { Flow = Flow.Column, Gap = 8 },
        ["grid"] = static () => new Box { Flow = Flow.Grid, Gap = 12 },
        ["stack"] = static () => new Box { Flow = Flow.Stack },
        ["canvas"] = static () => new Canvas(),

        // what frames things
        ["card"] = static () => new Card(),
        ["well"] = static () => new Well(),
        ["slate"] = static () => new Slate(),
        ["stage"] = static () => new Showcase(),

        // what is read, seen and pressed
        ["text"] = static () => new Label(),
        ["icon"] = static () => new Icon(),
        ["button"] = static () => new Button(),

        // whole pages
        ["confirm"] = static () => new ConfirmFrame(),
    };

    public static IEnumerable<string> Names => s_Tags.Keys;

    public static Widget? Create(string tag) => s_Tags.TryGetValue(tag, out Func<Widget>? create) ? create() : null;
}
