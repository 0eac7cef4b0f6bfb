namespace System.Runtime.CompilerServices;

/// <summary>The compiler wants it for records; the framework that generators run on lacks it.</summary>
static class IsExternalInit;
