namespace Kelvo.BaseCamp;

/// <summary>Who runs the camp, under one name each. They are there as long as its scene.</summary>
internal static class CampStaff
{
    public static BaseCampManager camp => BaseCampManager.instance;
    public static BaseCampFieldManager field => BaseCampFieldManager.instance;
    public static BaseCampUIManager ui => BaseCampUIManager.instance;
    public static BaseCampMessageManager texts => BaseCampMessageManager.instance;
    public static BaseCampPotManager pots => BaseCampPotManager.instance;
    public static BaseCampGoodsManager goods => BaseCampGoodsManager.instance;
    public static BaseCampCookingManager kitchen => BaseCampCookingManager.instance;
}
