/*
 * Turns the results of growth into dialogs that are awaited one by one. Each public method first
 * registers names under numbers in the shared messages, then has Show read the text and open the
 * dialog, so registering must come before Show. Results with nothing to tell pass without a
 * dialog.
 */
namespace Kelvo.UI;

using Result = GlimbleStatusController.Result;

/// <summary>Tells in words what has become of creatures, in one dialog after another.</summary>
internal static class GrowthMessages
{
    private const int ORDER = 110;
    private const float PAUSE_SECONDS = 0.5f;

    /// <summary>Who has turned into what.</summary>
    public static async Flow ShowEvolutions(IEnumerable<Result> results)
    {
        var evolved = results.Where(static result => result.isEvolve).ToList();
        // Each creature takes two numbers, the old name on the even one and the new name on the
        // odd one: the second creature has 2 and 3.
        for (var i = 0; i < evolved.Count; i++)
        {
            messages.RegisterNickName(2 * i, evolved[i].oldParameter);
            messages.RegisterMonsterName(2 * i + 1, evolved[i].newParameter);
        }
        // The text is chosen by offset: one creature takes Battle_HasEvolved itself, three take
        // the entry two further on. These entries must therefore stay consecutive and in order of
        // count.
        if (evolved.Count > 0)
            await Show(Words.Battle_HasEvolved + (evolved.Count - 1));
    }

    /// <summary>What a creature has learnt by itself.</summary>
    public static async Flow ShowNewSkills(Result result)
    {
        var skills = FindNewSkills(result);
        if (skills.Count == 0)
            return;
        messages.RegisterNickName(0, result.newParameter);
        for (var i = 0; i < skills.Count; i++)
            messages.RegisterSkillName(1 + i, skills[i].learnt);
        await Show(Words.Battle_HadAnIdea + (skills.Count - 1));
        await ShowRemovedStones(result);
    }

    /// <summary>What a creature has learnt in training, and in place of what. Nothing if luck would not have it.</summary>
    public static async Flow ShowTrainedSkill(Result result)
    {
        // An empty list does not match, and of several changes just the first is told.
        if (FindNewSkills(result) is not [var (forgotten, learnt), ..])
            return;
        messages.RegisterNickName(0, result.newParameter);
        // The place held no skill before, so there is no forgotten one to name.
        if (forgotten == SkillID.Invalid)
        {
            messages.RegisterSkillName(1, learnt);
            await Show(Words.Battle_HadAnIdea);
        }
        else
        {
            messages.RegisterSkillName(1, forgotten);
            messages.RegisterSkillName(2, learnt);
            await Show(Words.Battle_HasSwappedSkills);
        }
        await ShowRemovedStones(result);
    }

    private static List<(SkillID forgotten, SkillID learnt)> FindNewSkills(Result result)
    {
        // Must come before the creatures are read: the result of an empty column has none, and its
        // properties would throw.
        if (!result.isHiramekiEffect)
            return [];
        var (old, grown) = (result.oldParameter.potentialConnectMap, result.newParameter.potentialConnectMap);
        return [.. HiramekiEffect.FindChanges(old, grown).Select(skill => (old.GetSkillID(skill), grown.GetSkillID(skill)))];
    }

    private static async Flow ShowRemovedStones(Result result)
    {
        if (result.isRemoveSkillStone)
            await Show(Words.Battle_StonesTakenOff);
    }

    private static async Flow Show(Words words)
    {
        // Read before the pause, right after the names were registered.
        var text = words.text;
        await Step.Seconds(PAUSE_SECONDS);
        await Dialog.Show(GeneralDialogWindow.WindowType.OneButtonText, dialog =>
        {
            dialog.SetupText(text);
            dialog.SetupButtonText("", Words.CommonDialog_Ok.text);
            dialog.SetupButtonSound(EventID.Play_SE_SYS_DECIDE, EventID.Play_SE_SYS_DECIDE);
            dialog.SetSortingOrder(ORDER);
        });
    }
}
