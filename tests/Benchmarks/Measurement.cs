namespace Tyrmoria.Benchmarks;

/// <summary>One row of the table: what is measured, what it should reach, and the measuring itself.</summary>
sealed record Measurement(string What, string Wanted, Func<string> Measure);
