namespace Kelvo.Item;

/// <summary>How an ingredient bites.</summary>
public enum Hardness { All, Soft, Hard, Legend }
