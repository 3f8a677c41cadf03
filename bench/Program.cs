using Bopster.Bench;

if (args is ["clicks"])
{
    return Clicks.Measure();
}

BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
return 0;
