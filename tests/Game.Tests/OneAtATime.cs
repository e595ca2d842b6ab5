// The game keeps some things for the whole process, as it only ever plays one stage at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
