namespace Kelvo.DLC.Contents;

/// <summary>The gift tickets of a pack.</summary>
public sealed class FsGiftTicketData
{
    [Key(0)] public PackID id { get; set; }
    [Key(1)] public int oneDayValue { get; set; }
    [Key(2)] public int bonusValue { get; set; }
    [Key(3)] public int goodID { get; set; }
}
