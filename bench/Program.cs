using BenchmarkDotNet.Running;

// All of them, or those that fit: dotnet run -c Release --project bench -- --filter '*Drawing*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
