namespace Tyrmoria.Engine;

/// <summary>A picture of the art that an address stands for. Icons and sprites take its name.</summary>
public sealed record Drawing(string Name);
