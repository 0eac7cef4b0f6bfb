using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class TitleSheetTests : GameTest
{
    [Theory]
    [InlineData(0.5, 0.6)]
    [InlineData(1000, 3.1)]
    public void The_title_stays_until_the_scene_is_whole_but_never_for_long(double wholeAfter, double goneAfter)
    {
        TitleSheet title = new();
        title.GiveWay(() => GameTime.RealtimeSinceStartup > wholeAfter);
        Host.Run(0.4);
        Assert.False(title.IsDestroyed);
        Host.Run(goneAfter - 0.4);
        Assert.True(title.IsDestroyed);
    }
}
