namespace Services.Rating;

/// <summary>The store's prompt for a rating, which this system does not have.</summary>
public static class RatingPopup
{
    private const string NotHere = "Requesting rating popup only works on iOS devices";

    public static void RequestRatingWindow() => Log.Info(NotHere);

    public static bool CanShowRatingWindow()
    {
        Log.Info(NotHere);
        return false;
    }
}
