namespace Tyrmoria.Battle;

/// <summary>All that a battle asks of the world around it.</summary>
[Meta, Unique, ComponentName("Services")]
public interface IServices
{
    IViewService View { get; }
    ITimeService Time { get; }
    IRandomService Random { get; }
    IServerApiService ServerApi { get; }
    IGameService Game { get; }
}

public sealed class Services(IViewService view, ITimeService time, IRandomService random, IServerApiService serverApi, IGameService game) : IServices
{
    public IViewService View => view;
    public ITimeService Time => time;
    public IRandomService Random => random;
    public IServerApiService ServerApi => serverApi;
    public IGameService Game => game;
}
