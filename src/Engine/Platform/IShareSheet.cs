namespace Engine.Platform;

/// <summary>Hands a text and a picture to other programs.</summary>
public interface IShareSheet
{
    ShareResult Open(string text, string picturePath);
}

public enum ShareResult { Success = 0, NotAvailable = 1, Error = 2 }

/// <summary>A desktop has no common way to share: the text goes to the clipboard, ready to be pasted; the picture stays where it lies.</summary>
public sealed class ClipboardShareSheet : IShareSheet
{
    public ShareResult Open(string text, string picturePath)
    {
        Device.clipboard.text = text;
        Log.Info($"Ready to be pasted elsewhere: the text; the picture lies in {picturePath}");
        return ShareResult.Success;
    }
}
