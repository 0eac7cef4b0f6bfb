using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public class LayoutFilesTests
{
    public LayoutFilesTests()
    {
        FrameLoop.Reset();
        Layouts.Register(typeof(BaseDialog).Assembly);
    }

    public static TheoryData<string> Names => [.. Layouts.Names.Order(StringComparer.Ordinal)];

    [Theory, MemberData(nameof(Names))]
    public void Every_layout_file_fills_its_class(string name)
    {
        Assert.NotNull(Layouts.Create(name, null, out IReadOnlyList<LayoutException> faults));
        Assert.Equal([], faults.Select(static fault => fault.Message));
    }
}
