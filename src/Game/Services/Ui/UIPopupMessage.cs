using Services.UI;

namespace Services.CrossPromo.UI;

/// <summary>Tells that there is no way to the store.</summary>
public class UIPopupMessage : UIPopup;
