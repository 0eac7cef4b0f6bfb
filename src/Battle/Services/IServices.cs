/*
 * Bundles the five services into one unique component of the meta context, so that battle code
 * reaches them through contexts.meta.services.value; Services just hands back what its constructor
 * was given.
 */
namespace Tyrmoria.Battle;

/// <summary>Everything that a battle needs from the rest of the program.</summary>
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
