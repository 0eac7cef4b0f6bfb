using System.Xml;

namespace Tyrmoria.Engine;

/// <summary>An element of a layout file, with its file and line for error messages.</summary>
sealed class LayoutElement(string file, int line, string tag)
{
    public string Tag => tag;
    public List<(string Name, string Value)> Attributes { get; } = [];
    public List<LayoutElement> Children { get; } = [];

    public string? this[string name]
    {
        get
        {
            foreach ((string key, string value) in Attributes)
                if (key == name) return value;
            return null;
        }
    }

    public LayoutException Fault(string message) => new(file, line, message);

    /// <summary>The file's root element, or a fault that says what is wrong with the file.</summary>
    public static LayoutElement Read(string file)
    {
        string text = (Path.IsPathRooted(file) ? System.IO.File.ReadAllText(file) : ContentFolder.ReadText(file))
            ?? throw new LayoutException(file, 0, "the file is missing");
        using StringReader source = new(text);
        using XmlReader reader = XmlReader.Create(source,
            new XmlReaderSettings { IgnoreComments = true, IgnoreWhitespace = true, DtdProcessing = DtdProcessing.Prohibit });
        try
        {
            reader.MoveToContent();
            return Read(reader, file);
        }
        catch (XmlException fault)
        {
            throw new LayoutException(file, fault.LineNumber, fault.Message);
        }
    }

    static LayoutElement Read(XmlReader reader, string file)
    {
        LayoutElement element = new(file, ((IXmlLineInfo)reader).LineNumber, reader.LocalName);
        bool isEmpty = reader.IsEmptyElement;
        while (reader.MoveToNextAttribute()) element.Attributes.Add((reader.LocalName, reader.Value));
        if (isEmpty) return element;
        while (reader.Read() && reader.NodeType != XmlNodeType.EndElement)
        {
            if (reader.NodeType != XmlNodeType.Element)
                throw new LayoutException(file, ((IXmlLineInfo)reader).LineNumber, "expected an element; visible texts are keys in attributes");
            element.Children.Add(Read(reader, file));
        }
        return element;
    }
}
