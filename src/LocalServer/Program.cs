Console.WriteLine("Tyrmoria LocalServer");
