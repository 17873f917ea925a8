namespace Kelvo.BaseCamp;

/// <summary>Which ingredient goes into which place of a pot. Until the pot is on the fire nothing leaves the storage.</summary>
internal sealed class IngredientPlan
{
    private readonly SortedDictionary<int, Ingredient> m_places = [];

    public List<Ingredient> ingredients => [.. m_places.Values];
    public bool isEmpty => m_places.Count == 0;

    public void Set(int place, Ingredient item) => m_places[place] = item;
    public bool Remove(int place) => m_places.Remove(place);
    public void Clear() => m_places.Clear();
    public Ingredient Get(int place) => m_places.GetValueOrDefault(place);
    public bool IsFull(int placeCount) => m_places.Count > 0 && m_places.Count >= placeCount;

    /// <summary>What is left of an ingredient when each place takes so many.</summary>
    public int CountLeft(Ingredient item, int stored, int perPlace) => stored - perPlace * m_places.Values.Count(planned => planned == item);

    /// <summary>The suggestion if there is enough of it, else the first ingredient that there is enough of; Invalid if there is none.</summary>
    public Ingredient Choose(Ingredient suggestion, Func<Ingredient, int> stored, int perPlace)
    {
        if (IsEnough(suggestion))
            return suggestion;
        for (var item = Ingredient.Invalid + 1; item < Ingredient.Max; item++)
            if (IsEnough(item))
                return item;
        return Ingredient.Invalid;

        bool IsEnough(Ingredient item) => CountLeft(item, stored(item), perPlace) >= perPlace;
    }
}
