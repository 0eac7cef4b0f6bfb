using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>
/// Packs the balance and all texts for a build that plays on another server. If they lie beside the program, its first start needs no download.
/// </summary>
static class PackCommand
{
    public static int Run(string[] words)
    {
        if (words is not [var folder])
        {
            Console.Error.WriteLine("pack FOLDER");
            return 2;
        }
        Directory.CreateDirectory(folder);
        Write("balance", BalanceSource.ExpandText());
        foreach (string file in TextsFile.Shipped) Write($"texts_{Path.GetFileNameWithoutExtension(file)}", ContentFolder.ReadText(file)!);
        return 0;

        void Write(string name, string text)
        {
            string path = Path.Combine(folder, $"{name}.json.zip");
            File.WriteAllBytes(path, Archives.Pack(text));
            Console.WriteLine(path);
        }
    }
}
