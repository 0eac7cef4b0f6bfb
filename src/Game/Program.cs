Console.WriteLine("Tyrmoria Game");
