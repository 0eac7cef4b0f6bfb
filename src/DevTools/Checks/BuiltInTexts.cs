using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Tyrmoria.DevTools;

/// <summary>The string literals of the program, so that the ids and keys that it knows need no second list.</summary>
static class BuiltInTexts
{
    public static IEnumerable<(string Text, string File)> All() => Directory.EnumerateFiles(AppContext.BaseDirectory, "Tyrmoria.*.dll")
        .SelectMany(static file => Read(file).Select(text => (text, Path.GetFileNameWithoutExtension(file))));

    static List<string> Read(string file)
    {
        using PEReader program = new(File.OpenRead(file));
        MetadataReader reader = program.GetMetadataReader();
        List<string> texts = [];
        for (UserStringHandle at = reader.GetNextHandle(default(UserStringHandle)); !at.IsNil; at = reader.GetNextHandle(at))
            texts.Add(reader.GetUserString(at));
        return texts;
    }
}
