using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Benchmarks;

/// <summary>One row of the table: what is measured, what it should reach, and the measuring itself.</summary>
sealed record Measurement(string What, string Wanted, Func<string> Measure)
{
    /// <summary>Each row finds a program that has just begun, whatever the rows before it have left behind.</summary>
    public string Run()
    {
        Log.Least = LogLevel.Error;
        RequestsManager.Instance.StopAndReset();
        GenericGameManager.Instance.ResetAll();
        DataStorageManager.Instance.ResetAll();
        LocalGameState.Reset();
        ScriptedLine.End();
        ServerTime.Reset();
        PixelCopy.AlsoInMotion = false;
        FrameLoop.Reset();
        return Measure();
    }
}
