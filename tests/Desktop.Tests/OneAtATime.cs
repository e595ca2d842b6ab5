// The game keeps some things for the whole process, as it only ever plays one stage at a time.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
