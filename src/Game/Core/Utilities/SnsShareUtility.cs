namespace Kelvo.SnsShare;

public static class SnsShareUtility
{
    /// <summary>
    /// Offers a text and a picture to the player's other programs. A desktop has no common way for that: the text goes to the clipboard,
    /// ready to be pasted; the picture stays where it lies.
    /// </summary>
    public static SnsShareResult OpenShareUI(string text, string picturePath)
    {
        Device.clipboard.text = text;
        Log.Info($"Ready to be pasted elsewhere: the text; the picture lies in {picturePath}");
        return SnsShareResult.Success;
    }
}

public enum SnsShareResult { Success, NotAvailable, Error }
