using Tyrmoria.LocalServer;

return await ServerProgram.Run(args);
