namespace Tyrmoria.Core.Tests;

public sealed class BackgroundWorkTests : IDisposable
{
    readonly ManualResetEventSlim m_Never = new();

    public BackgroundWorkTests() => FrameLoop.Reset();
    public void Dispose() => FrameLoop.Reset();

    /// <summary>Whoever comes a frame later stands elsewhere in a fight: pictures and tests would depend on how busy the machine is.</summary>
    [Fact]
    public void Whatever_was_begun_in_one_frame_is_there_in_the_next_however_long_it_takes()
    {
        List<int> done = [];
        foreach (int wait in (int[])[0, 80, 20])
            BackgroundWork.Start(() => { m_Never.Wait(wait); return wait; }, (result, _) => done.Add(result));
        BackgroundWork.WaitForResults(TimeSpan.FromSeconds(30));
        FrameLoop.Tick(0.02);
        Assert.Equal([0, 20, 80], done.Order());
    }
}
