namespace Kelvo.Effect;

/// <summary>What each effect is made of.</summary>
public sealed class EffectDataSet : DataAsset
{
    private sealed class State
    {
        public EffectDataSet loaded = new();
    }

    /// <summary>The game's one, once the hub has loaded its tables.</summary>
    public static EffectDataSet loaded { get => Session.Get<State>().loaded; internal set => Session.Get<State>().loaded = value; }

    public List<EffectData> m_datas = [];

    public EffectData? FindData(Types type)
    {
        foreach (var data in m_datas)
            if (data.effectType == type)
                return data;
        return null;
    }
}

public sealed class EffectData
{
    public Types m_effectType = Types.Unknown;
    public ActionType m_actionType;

    /// <summary>The template; of a loop the one it comes with.</summary>
    public string m_effectPath = "";

    /// <summary>The picture of a GUI effect, or the template that a loop goes on with.</summary>
    public string m_exPath1 = "";

    /// <summary>The template with which a loop ends.</summary>
    public string m_exPath2 = "";

    /// <summary>Heard each time the effect is handed out.</summary>
    public EventID m_soundEventID;

    /// <summary>A skill object with this effect lies below the others.</summary>
    public bool m_underFlag;

    public Types effectType => m_effectType;
    public ActionType actionType => m_actionType;
    public string effectPath => m_effectPath;
    public string exPath1 => m_exPath1;
    public string exPath2 => m_exPath2;
    public EventID soundEventID => m_soundEventID;
    public bool underFlag => m_underFlag;
}
