namespace Kelvo.Glimble;

/// <summary>When in its life a creature's board opens: the column of the slot-growth table.</summary>
public enum GrowType { Balance, MyPace, Early, Normal, Late }
