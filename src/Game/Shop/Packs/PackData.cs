namespace Kelvo.DLC.Contents;

/// <summary>What a pack holds.</summary>
public sealed class PackData
{
    [Key(0)] public PackID id { get; set; }
    [Key(1)] public int bonusTicket { get; set; } // gift tickets, once
    [Key(2)] public int cookNum { get; set; } // pots that it opens each time it is granted
    [Key(3)] public int[] productID { get; set; } = new int[4]; // goods or stones; 0 is an empty place
    [Key(4)] public int[] glimIndices { get; set; } = [-1, -1]; // guests; -1 is an empty place
    [Key(5)] public Flag oneDayFlag { get; set; } // its goods have given their daily tickets
    [Key(6)] public Flag bonusFlag { get; set; } // its tickets have been given
    [Key(7)] public bool isSpecialDepend { get; set; } // its goods count for those that reward a complete set
    [Key(8)] public bool isNormalProduction { get; set; } // handed to every player
    [Key(9)] public ProductType productType { get; set; }
    [Key(10)] public Label titleMstxtLable { get; set; }
    [Key(11)] public Label descMstxtLable { get; set; }
    [Key(12)] public string buttonTexturePath { get; set; } = "";
    [Key(13)] public string omakeTexturePath { get; set; } = "";
    [Key(14)] public string descTexturePath { get; set; } = "";
    [Key(15)] public int sortID { get; set; } // the place in the order in which packs come, from 1
    [Key(16)] public bool isOnPlatform { get; set; }

    public enum ProductType { Goods, SkillStone, Bundle }

    /// <summary>What stands in the places that are not empty, if the pack is of this kind.</summary>
    public IEnumerable<int> GetProducts(ProductType type) => productType == type ? productID.Where(id => id != 0) : [];
}
