Console.WriteLine("Cloudlift");
