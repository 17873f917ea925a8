namespace Content.Tests;

using System.Runtime.CompilerServices;
using Engine;

public sealed class BundleTests : IDisposable
{
    private const int SIGNATURE_LENGTH = 32; // a build leaves it behind the last asset

    private readonly ContentFolder m_content = new(
        ("datas_food/Soup.yaml", "table: Dish\nprice: 3"),
        ("datas_food/Recipe.txt", "stir"),
        ("prefabs_lamps/Lamp.yaml", "template:\nPaperLamp: { dish: datas_food/Soup }"));

    private readonly string m_food, m_lamps;

    public BundleTests()
    {
        m_food = m_content.Open("datas_food").path;
        m_lamps = m_content.Open("prefabs_lamps").path;
        Bundle.Open(m_food)!.Close(destroyLoaded: true);
        Bundle.Open(m_lamps)!.Close(destroyLoaded: true);
    }

    [Fact]
    public void BundleOpenedTwiceAtOnceIsTheSame()
    {
        var (first, second) = (Bundle.OpenAsync(m_food), Bundle.OpenAsync(m_food));
        Assert.False(first.isDone);
        var atOnce = Bundle.Open(m_food);
        Step();
        Assert.True(first.isDone && second.isDone);
        Assert.Same(atOnce, first.bundle);
        Assert.Same(atOnce, second.bundle);
        Assert.Same(atOnce, Bundle.OpenAsync(m_food).bundle);
    }

    [Fact]
    public void AssetIsSharedUntilItIsDestroyed()
    {
        var bundle = Bundle.Open(m_food)!;
        var request = bundle.LoadAsync<Dish>("Soup");
        var soup = bundle.Load<Dish>("Soup");
        Step();
        Assert.Same(soup, request.asset);

        bundle.Close(destroyLoaded: false);
        Assert.True(soup.IsAlive());
        bundle = Bundle.Open(m_food)!;
        soup = bundle.Load<Dish>("Soup");
        bundle.Close(destroyLoaded: true);
        Assert.False(soup.IsAlive());
    }

    [Fact]
    public void LoadUnderWayIsFinishedWhenTheBundleCloses()
    {
        var bundle = Bundle.Open(m_food)!;
        var request = bundle.LoadAsync<Dish>("Soup");
        bundle.Close(destroyLoaded: false);
        Step();
        Assert.True(request.asset.IsAlive());
    }

    [Fact]
    public void OnlyWhatIsUsedStaysLoaded()
    {
        var bundle = Bundle.Open(m_food)!;
        var soup = bundle.Load<Dish>("Soup");
        var recipe = LoadForNobody();
        Bundle.UnloadUnusedAssets();
        GC.Collect();
        Assert.Same(soup, bundle.Load<Dish>("Soup"));
        Assert.False(recipe.TryGetTarget(out _));

        // On its own, so that no local variable keeps it.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference<TextAsset> LoadForNobody() => new(bundle.Load<TextAsset>("Recipe")!);
    }

    [Fact]
    public void AssetOfAnotherKindIsMissing()
    {
        var bundle = Bundle.Open(m_food)!;
        Assert.Null(bundle.Load<TextAsset>("Soup"));
        Assert.Null(bundle.Load<Dish>("Pie"));
        Assert.True(bundle.LoadAsync<Dish>("Recipe") is { isDone: true, asset: null });
        Assert.Equal("stir", bundle.Load<TextAsset>("Recipe")!.text);
        Assert.Null(Bundle.Open(m_food + "_none"));
    }

    [Fact]
    public void UsedAssetIsFoundWhileItsBundleIsClosed()
    {
        var request = Bundle.Open(m_lamps)!.LoadAsync<Template>("Lamp");
        Step();
        var soup = ((Template)request.asset!).prototype.Get<PaperLamp>().dish;
        Assert.Equal(3, soup!.price);

        // Who opens the bundle then, gets the same assets, and they outlive the one who used them first.
        var food = Bundle.Open(m_food)!;
        Bundle.Open(m_lamps)!.Close(destroyLoaded: true);
        Assert.Same(soup, food.Load<Dish>("Soup"));
    }

    [Theory]
    [InlineData(true)] // half a download: its list is whole, the last assets are not
    [InlineData(false)]
    public void DamagedBundleIsNamedAndMissing(bool isCutShort)
    {
        var complaints = new List<string>();
        void Note(LogLevel level, string line) => complaints.Add(line);
        Log.written += Note;
        var whole = File.ReadAllBytes(m_food);
        File.WriteAllBytes(m_food, isCutShort ? whole[..^(SIGNATURE_LENGTH + 1)] : "no bundle"u8.ToArray());
        Assert.Null(Bundle.Open(m_food));
        var request = Bundle.OpenAsync(m_food);
        Step();
        Assert.True(request is { isDone: true, bundle: null });
        Log.written -= Note;
        Assert.Equal(2, complaints.Count(line => line.Contains(m_food)));
    }

    [Fact]
    public void AChangedByteIsFoundWhenItsAssetIsFirstUsed()
    {
        var bytes = File.ReadAllBytes(m_food);
        bytes[bytes.AsSpan().IndexOf("stir"u8)]++;
        File.WriteAllBytes(m_food, bytes);
        var bundle = Bundle.Open(m_food)!;
        Assert.Equal(3, bundle.Load<Dish>("Soup")!.price);
        Assert.False(BundleFile.hasFoundDamage);
        Assert.Contains("Recipe", Assert.Throws<InvalidDataException>(() => bundle.Load<TextAsset>("Recipe")).Message);
        Assert.True(BundleFile.hasFoundDamage);
    }

    private static void Step()
    {
        Background.WaitForAll();
        GameLoop.Step(0.02f);
    }

    public void Dispose()
    {
        foreach (var path in new[] { m_food, m_lamps })
            Bundle.Open(path)?.Close(destroyLoaded: true);
        m_content.Dispose();
    }
}
