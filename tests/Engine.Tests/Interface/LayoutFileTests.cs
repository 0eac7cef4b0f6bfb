/*
 * Checks how layout files in XML become widgets with behaviours, and how their faults are
 * reported. A test writes files into the ui folder of a temporary content root, has Layouts create
 * one by its name and looks at the fields, clicks and faults. The content root is static, so the
 * constructor remembers and replaces it, and Dispose puts it back before the folder is deleted.
 */
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class LayoutFileTests : IDisposable
{
    public sealed class Sample : Behaviour
    {
        [FromLayout] public Label m_Title = null!;
        [FromLayout] public Button[] m_Choices = null!;
        /// <summary>
        /// Nullable, and so it may stay empty: the good layout has no id Maybe and still gives no
        /// fault.
        /// </summary>
        [FromLayout] public Icon? m_Maybe;
        [FromLayout] public SamplePart m_Part = null!;
        [FromLayout] public LayoutTemplate m_Row = null!;
        [FromLayout] public SampleBar m_Bar = null!;
        public readonly List<int> Clicked = [];

        /// <summary>
        /// The index comes from the layout, as in click="OnClickChoice(1)".
        /// </summary>
        void OnClickChoice(int index) => Clicked.Add(index);
    }

    public sealed class SampleBar : BehaviourOn<Bar>
    {
        public void Fill() => Home.Value = 1;
    }

    public sealed class SamplePart : Behaviour
    {
        [FromLayout] public Label m_Text = null!;
        [FromLayout] public int m_Number;
        public SamplePart? Pressed;

        void OnClick(SamplePart part) => Pressed = part;
    }

    readonly string m_Root = ContentFolder.Root;
    readonly DirectoryInfo m_Folder = Directory.CreateTempSubdirectory();

    public LayoutFileTests()
    {
        FrameLoop.Reset();
        Layouts.Register(typeof(LayoutFileTests).Assembly);
        Assert.NotNull(Theme.TryColour("ink")); // read from the real content, before the folder is another one
        ContentFolder.Root = m_Folder.FullName;
        Directory.CreateDirectory(Path.Combine(m_Folder.FullName, "ui"));
        // Comes after the change of root, here as in Dispose, so that no layout known from the
        // other folder is used.
        Layouts.Forget();
    }

    public void Dispose()
    {
        FrameLoop.Reset();
        ContentFolder.Root = m_Root;
        Layouts.Forget();
        m_Folder.Delete(recursive: true);
    }

    void Write(string name, string xml) => File.WriteAllText(Path.Combine(m_Folder.FullName, "ui", $"{name}.xml"), xml);

    const string Good = """
        <column>
          <button text="{Title}"/>
          <button id="Choices" click="OnClickChoice(0)"/>
          <row><button id="Choices" click="OnClickChoice(1)"/></row>
          <SamplePart id="Part" number="7"/>
          <template id="Row"><SamplePart/></template>
          <bar id="Bar"/>
        </column>
        """;

    const string GoodPart = """<row click="OnClick"><text id="Text"/></row>""";

    [Fact]
    public void Ids_fill_the_fields_of_the_nearest_class_and_clicks_call_its_operations()
    {
        Write(nameof(SamplePart), GoodPart);
        Write(nameof(Sample), Good);

        Sample sample = (Sample)Layouts.Create(nameof(Sample), null, out IReadOnlyList<LayoutException> faults)!.Behaviours[0];

        Assert.Empty(faults);
        // {Title} stands in the button's text, so the field gets the caption inside the button and
        // not the button.
        Assert.Same(((ICaptioned)sample.Object.Children[0]).Caption, sample.m_Title);
        Assert.Null(sample.m_Maybe);
        Assert.Equal(7, sample.m_Part.m_Number);
        // The second button lies deeper, in a row, but joins the same array, in the order of the
        // file.
        foreach (Button button in sample.m_Choices) button.Click.Raise();
        Assert.Equal([0, 1], sample.Clicked);

        // A template can be used repeatedly, and each copy has its own fields filled.
        SamplePart first = sample.m_Row.Create<SamplePart>(), second = sample.m_Row.Create<SamplePart>();
        ((Widget)second.Object).Click.Raise();
        Assert.Same(second, second.Pressed);
        Assert.NotSame(first.m_Text, second.m_Text);
    }

    [Theory]
    [InlineData("""<SamplePart id="Part" number="7"/>""", "", "Sample.xml:1: Sample needs a SamplePart with id=\"Part\"")]
    [InlineData("""<button text="{Title}"/>""", """<button id="Title"/>""", "Sample.xml:2: id 'Title': m_Title of Sample is a Label, <button> is not")]
    [InlineData("""id="Part" number""", """id="Parts" number""", "Sample.xml:5: id 'Parts': Sample has no field m_Parts with [FromLayout]")]
    [InlineData("""number="7""", """number="seven""", "Sample.xml:5: expected a whole number, not 'seven'")]
    [InlineData("OnClickChoice(1)", "OnClickChoise(1)", "Sample.xml:4: no class here has an operation OnClickChoise(1)")]
    [InlineData("<row>", """<row gab="4">""", "Sample.xml:4: <row> has no 'gab'; it has: ")]
    [InlineData("<row>", """<row align="middle">""", "Sample.xml:4: expected one of: start, ")]
    [InlineData("<row>", "<raw/><row>", "Sample.xml:4: there is no widget <raw>; there are: ")]
    [InlineData("<SamplePart/>", "<SamplePart/><Sample/>", "Sample.xml:6: a template holds one thing")]
    [InlineData("<bar", "<row", "Sample.xml:7: SampleBar lives on a Bar, which <row> is not")]
    [InlineData("</column>", "", "Sample.xml:8: ")]
    public void A_fault_names_file_and_line_and_the_rest_still_works(string good, string bad, string message)
    {
        Write(nameof(SamplePart), GoodPart);
        int at = Good.IndexOf(good, StringComparison.Ordinal);
        Write(nameof(Sample), Good.Remove(at, good.Length).Insert(at, bad));

        Widget widget = Layouts.Create(nameof(Sample), null, out IReadOnlyList<LayoutException> faults)!;

        // Other faults may come along: with the id Parts, the field m_Part is left without its
        // widget too.
        Assert.Contains(faults, fault => fault.Message.StartsWith($"ui/{message}", StringComparison.Ordinal));
        widget.SetActive(true);
        FrameLoop.Tick(0.02);
        // Where no Sample came about, it is enough that the widget could be shown for a frame.
        if (widget.Get<Sample>() is not { } sample) return;
        Assert.NotNull(sample.m_Title);
        // Must work even where <bar> has become <row>, so the field and its Home may not be null
        // after a fault.
        sample.m_Bar.Fill();
    }

    [Fact]
    public void A_piece_that_holds_itself_is_a_fault_and_no_endless_loop()
    {
        Write("Loop", "<row><Loop/></row>");
        Layouts.Create("Loop", null, out IReadOnlyList<LayoutException> faults);
        // Exactly one fault, though the piece would hold itself again at every level.
        Assert.Contains("holds itself", Assert.Single(faults).Message);
    }
}
