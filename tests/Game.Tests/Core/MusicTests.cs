namespace Kelvo.Sound;

using Engine.Sound;
using Xunit;

public sealed class MusicTests
{
    private readonly SoundManager m_sound;

    public MusicTests()
    {
        Session.Begin();
        new SceneObject("ResourceManager").Add<ResourceManager>();
        m_sound = new SceneObject("SoundManager").Add<SoundManager>();
        SoundManager.LoadBank("common");
    }

    [Fact] // As before a second boss, whose music is that of the first.
    public void APieceThatWasStoppedCanBePlayedAgain()
    {
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage);
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage);
        Assert.Equal(["boss"], Sounds.playing);

        m_sound.PostEvent(EventID.Stop_BGM);
        Assert.Empty(Sounds.playing);
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage);
        Assert.Equal(["boss"], Sounds.playing);
        Assert.Equal(EventID.None, m_sound.GetBeforeBGMID());
    }

    [Fact] // What one hears of a place beside its music leaves with it.
    public void EveryPlaceSoundsLikeItself()
    {
        var heard = new HashSet<string>();
        foreach (var place in new[] { EventID.Play_BGM_BASE, EventID.Play_BGM_Stage_Select, EventID.Play_BGM_Grassland_1, EventID.Play_BGM_Forest_1, EventID.Play_BGM_Waterside_1, EventID.Play_BGM_Mountain_1, EventID.Play_BGM_Cave_1 })
        {
            m_sound.PlayBGM(place);
            var (music, air) = (Sounds.playing.First(), Sounds.playing.Last());
            Assert.Equal(2, Sounds.playing.Count());
            Assert.True(heard.Add(music) && heard.Add(air), $"{place} sounds like another place: {music}, {air}.");
        }
    }

    [Fact]
    public void ThePlaceIsHeardWhileItsBossFights()
    {
        m_sound.PlayBGM(EventID.Play_BGM_Forest_1);
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage, EventID.Stop_BGM_Fast);
        Assert.Equal(["air-wood", "boss"], Sounds.playing.Order());
    }
}
