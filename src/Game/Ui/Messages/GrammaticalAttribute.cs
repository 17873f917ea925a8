namespace Kelvo.Message;

/// <summary>A word's gender.</summary>
public enum Grammer { GRAMMER_MALE, GRAMMER_FEMALE, GRAMMER_NEUTRAL, GRAMMER_DEFAULT = 0, GRAMMER_MASK = 255 }

/// <summary>A word's number.</summary>
public enum Form { FORM_SINGLE, FORM_PLURAL, FORM_UNCOUNTABLE, FORM_DEFAULT = 0, FORM_MASK = 255 }

/// <summary>
/// What the words around a word have to know about it, in one byte of its message: gender in bits 0 and 1, the class of its
/// first sound in 2 and 3, then whether it can't be counted and whether it is always plural.
/// </summary>
public readonly record struct GrammaticalAttribute(byte Raw)
{
    public static GrammaticalAttribute FromMsgDataUserParam(ushort userParam) => new((byte)userParam);

    public int gender => Raw & 3;
    public int initialSound => Raw >> 2 & 3;
    public bool isUncountable => (Raw & 0x10) != 0;
    public bool isAlwaysPlural => (Raw & 0x20) != 0;

    public GrammaticalAttribute SetGrammer(Grammer gender) => new((byte)(Raw & ~3 | (int)gender & 3));
    public GrammaticalAttribute SetInitialSound(uint sound) => new((byte)(Raw & ~0xC | (int)(sound & 3) << 2));
}
