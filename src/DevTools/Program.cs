using Tyrmoria.DevTools;
using Tyrmoria.Engine;

// Scenes start this program a second time, as the game does, for work that needs a process of its own.
return args switch
{
    ["--serve", .. var rest] => DevServer.Run(rest),
    ["--sounds", var folder] => SoundWorkshop.Serve(folder),
    _ => DevCommands.Run(args),
};
