using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Everything that the game loads by the addresses which its code and its data use. "Missing" is a normal answer. Other projects can
/// register kinds of assets of their own here.
/// </summary>
public static class Assets
{
    const string AddressFile = "addresses.txt";

    static readonly Dictionary<Type, object> s_Kinds = [];

    static Assets()
    {
        Register(ContentFolder.ReadText);
        Register(static name => ContentFolder.Resolve(name) is { } file && File.Exists(file) ? SKImage.FromEncodedData(file) : null,
            static image => image.Dispose());
        Register(static name => ArtLibrary.Shared.HasIcon(name) ? new Drawing(name) : null);
        Register(FigureTemplate.Load);
    }

    /// <summary>From the addresses to our own names.</summary>
    public static AddressBook Addresses
    {
        get => field ??= new(ContentFolder.ReadText(AddressFile) ?? "", AddressFile, Log.Warning);
        set;
    }

    /// <param name="load">Gets our own name for the asset. It runs on any thread and returns null for unknown names.</param>
    /// <param name="free">Releases the asset's native memory after the last use.</param>
    public static void Register<T>(Func<string, T?> load, Action<T>? free = null) where T : class => s_Kinds[typeof(T)] = new AssetKind<T>(load, free);

    /// <summary>Loads an asset at once; null if it is missing or faulty. Only the caller uses it, and has to dispose of it.</summary>
    public static T? Load<T>(string address) where T : class
    {
        if (string.IsNullOrEmpty(address)) return null;
        AssetKind<T> kind = Kind<T>();
        string name = Addresses.NameOf(address);
        try { return kind.Load(name); }
        catch (Exception exception)
        {
            Log.Warning($"{name} could not be loaded: {exception.Message}");
            return null;
        }
    }

    /// <summary>Loads an asset on another thread. The callback always runs in a later frame, with null if the asset is missing or faulty.</summary>
    public static AssetHandle<T> LoadAsync<T>(string address, Action<T?>? done = null) where T : class =>
        Kind<T>().Get(Addresses.NameOf(address)).Use(done);

    static AssetKind<T> Kind<T>() where T : class =>
        s_Kinds.TryGetValue(typeof(T), out object? kind) ? (AssetKind<T>)kind
            : throw new InvalidOperationException($"Nobody has registered how {typeof(T).Name} is loaded");
}
