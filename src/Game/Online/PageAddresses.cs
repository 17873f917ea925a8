namespace Kelvo.Network;

/// <summary>
/// The web pages that players are sent to. What has no address is not offered: the game comes without any, since whoever
/// publishes it answers for them.
/// </summary>
public sealed class PageAddresses : DataAsset
{
    public string legalNotice = "";
    public string licence = "";
    public string deleteAccount = "";

    // Where players find help. The English page serves those who have none of their own.
    public string supportEnglish = "";
    public string supportJapan = "";
    public string supportKorea = "";
    public string supportFrench = "";
    public string supportItalian = "";
    public string supportGerman = "";
    public string supportSpanish = "";
    public string supportChineseSimplified = "";
    public string supportChineseTraditional = "";
}
