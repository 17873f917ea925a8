namespace Kelvo.Save.WorkSeq;

/// <summary>Where the title screen leads when a game goes on.</summary>
public enum TitleAfterScene { BaseCamp, Worldmap }
