namespace Kelvo.SnsShare;

public static class SnsShareUtility
{
    /// <summary>Offers a text and a picture to the player's other programs.</summary>
    public static SnsShareResult OpenShareUI(string text, string picturePath) => (SnsShareResult)Device.shareSheet.Open(text, picturePath);
}

public enum SnsShareResult { Success, NotAvailable, Error }
