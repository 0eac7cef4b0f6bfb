Console.WriteLine("Tyrmoria DevTools");
