namespace Kelvo.BaseCamp;

using Kelvo.Item;

/// <summary>Which ingredient goes into which place of a pot. Until the pot is on the fire nothing leaves the storage.</summary>
internal sealed class IngredientPlan
{
    private readonly SortedDictionary<int, Item> m_places = [];

    public List<Item> ingredients => [.. m_places.Values];
    public bool isEmpty => m_places.Count == 0;

    public void Set(int place, Item item) => m_places[place] = item;
    public bool Remove(int place) => m_places.Remove(place);
    public void Clear() => m_places.Clear();
    public Item Get(int place) => m_places.GetValueOrDefault(place);
    public bool IsFull(int placeCount) => m_places.Count > 0 && m_places.Count >= placeCount;

    /// <summary>What is left of an ingredient when each place takes so many.</summary>
    public int CountLeft(Item item, int stored, int perPlace) => stored - perPlace * m_places.Values.Count(planned => planned == item);

    /// <summary>The suggestion if there is enough of it, else the first ingredient that there is enough of; Invalid if there is none.</summary>
    public Item Choose(Item suggestion, Func<Item, int> stored, int perPlace)
    {
        if (IsEnough(suggestion))
            return suggestion;
        for (var item = Item.Invalid + 1; item < Item.Max; item++)
            if (IsEnough(item))
                return item;
        return Item.Invalid;

        bool IsEnough(Item item) => CountLeft(item, stored(item), perPlace) >= perPlace;
    }
}
