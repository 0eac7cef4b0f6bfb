using Tyrmoria.DevTools;

return DevCommands.Run(args);
