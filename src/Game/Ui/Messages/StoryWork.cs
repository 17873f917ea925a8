namespace Kelvo.Message;

/// <summary>What the tags of a page of story ask for besides its text.</summary>
public sealed class StoryWork
{
    /// <summary>Who speaks.</summary>
    public string nameField { get; set; } = "";

    public int nameFieldID { get; set; }
    public List<int> storySoundEventIDs { get; } = [];

    /// <summary>Seconds to stop at the end of the page.</summary>
    public float waitSecond { get; set; }

    public void Clear()
    {
        nameField = "";
        nameFieldID = 0;
        storySoundEventIDs.Clear();
        waitSecond = 0;
    }
}
