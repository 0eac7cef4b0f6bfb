using System.Runtime.CompilerServices;
using Tyrmoria.Core;

namespace Tyrmoria.Tests;

/// <summary>Tests press every switch there is: the settings of whoever runs them stay as they are.</summary>
static class OwnDataFolder
{
    [ModuleInitializer]
    internal static void Open()
    {
        string folder = DataFolder.Root = Directory.CreateTempSubdirectory("tyrmoria").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            // A change may still be on its way to the disk.
            LocalPlayerPrefs.ForceSave();
            Directory.Delete(folder, recursive: true);
        };
    }
}
