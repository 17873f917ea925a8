namespace Rehearsal;

using System.Globalization;
using Kelvo.Tests;

/// <summary>A whole battle in pictures: one every so often, one of each story, and the results.</summary>
internal static class Fights
{
    private const int MOST_SECONDS = 300, MOST_TAPS = 40;
    private const string OK = "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right";

    /// <param name="battle">Place, stage, beginning of the files' names, seconds between two pictures, how many times stronger the team hits, and for the far isles which look of the stage.</param>
    public static void Play(string battle, GameHost game, Action<string> draw)
    {
        if (battle.Split(',') is not [var place, var stage, var prefix, var seconds, var strength, .. var look])
            throw new ArgumentException($"'{battle}' is no fight such as grass1,0,beach,2,1.");
        var pictures = 0;
        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        BattleEntrance.Enter(Enum.Parse<DungeonID>(place), int.Parse(stage, CultureInfo.InvariantCulture), BattleInput.Option.NotDead, look is [var number] ? int.Parse(number, CultureInfo.InvariantCulture) : 0);
        game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
        game.Wait(static () => BattleManager.instance is { isMainRunning: true }, "The fight");
        foreach (var member in BattleManager.instance.formationManager.members)
            member.parameter.max.attack = member.parameter.calc.attack *= int.Parse(strength, CultureInfo.InvariantCulture);

        var interval = (int)(float.Parse(seconds, CultureInfo.InvariantCulture) * 60);
        for (var frame = 0; !BattleManager.instance.isFinished && frame < MOST_SECONDS * 60; frame++)
        {
            if (frame % interval == 0)
                Draw("");
            GameHost.Step();
            if (frame % 60 == 59 && GameHost.Find("Canvas_window_text(Clone)") != null)
            {
                Draw("-story");
                GameHost.Tap(Screen.size / 2);
            }
        }
        Draw("-over");
        for (var taps = 0; taps < MOST_TAPS && scenes.currentScene == ScenePath.BATTLE_NORMAL_00; taps++)
        {
            GameHost.Step(75);
            Draw("-result");
            if (GameHost.Find(OK) != null)
                game.Tap(OK);
            else
                GameHost.Tap(Screen.size / 2);
        }

        void Draw(string moment) => draw($"{prefix}-{pictures++:D3}{moment}.png");
    }
}
