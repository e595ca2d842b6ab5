using Content.Common;

namespace Framework.Custom;

/// <summary>Swaps one look of a street for another.</summary>
public sealed class StreetGameHandler : Behaviour
{
    /// <summary>Shown by <see cref="Execute"/>.</summary>
    public GameObject?[] zorvi3Activate = [];

    /// <summary>Shown by <see cref="Revert"/>.</summary>
    public GameObject?[] zorvi3Deactivate = [];

    public void Execute()
    {
        Log.Info("Changed to Game3");
        Swap(true);
    }

    public void Revert()
    {
        Log.Info("Changed to Game2");
        Swap(false);
    }

    private void Swap(bool isExecuted)
    {
        zorvi3Activate.SetActive(isExecuted);
        zorvi3Deactivate.SetActive(!isExecuted);
    }
}
