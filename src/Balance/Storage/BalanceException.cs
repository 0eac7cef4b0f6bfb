namespace Tyrmoria.Balance;

/// <summary>The balance cannot be read. The message names the table, the record and what is wrong with it.</summary>
public sealed class BalanceException(string table, string? record, string problem, Exception? inner = null)
    : Exception(record is null ? $"Balance '{table}': {problem}" : $"Balance '{table}', record '{record}': {problem}", inner);
