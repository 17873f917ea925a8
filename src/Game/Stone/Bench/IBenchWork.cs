namespace Kelvo.UI;

/// <summary>What one of the works at a <see cref="Bench"/> would do now.</summary>
/// <param name="price">In ingredients, whether it succeeds or not.</param>
/// <param name="chance">From 0 to 1.</param>
/// <param name="isPossible">There is something to work on.</param>
/// <param name="before">A number that the work changes, if there is one.</param>
/// <param name="after">What it would be then.</param>
/// <param name="warning">Said in place of the chance, where success may still be a loss.</param>
public readonly record struct BenchOffer(int price, float chance, bool isPossible, int before = 0, int after = 0, Words? warning = null);

/// <summary>What a <see cref="Bench"/> is for. Works are counted from 1; 0 means that none has been chosen.</summary>
public interface IBenchWork
{
    /// <summary>What lies on the bench.</summary>
    Sprite? picture { get; }

    /// <summary>What in the list lies on the bench, if it is seen there: the hand of pad and keys begins on it.</summary>
    SceneObject? chosen { get; }

    /// <summary>Gets the window ready for a work that has just been chosen.</summary>
    Flow Prepare(int work);

    BenchOffer GetOffer(int work);

    /// <summary>May ask the player first; false is a no.</summary>
    Flow<bool> Ask();

    /// <summary>Does the work in the save, all at once.</summary>
    /// <returns>Whether it has succeeded.</returns>
    bool Work(int work);

    /// <summary>The player gets to see what has come of it.</summary>
    void ShowResult(bool isSuccess);

    /// <summary>Closes what lies over the window.</summary>
    /// <returns>Whether there was anything.</returns>
    bool TryClose();

    /// <summary>The window goes.</summary>
    void Rest();
}
