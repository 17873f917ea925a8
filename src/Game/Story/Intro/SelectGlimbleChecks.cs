/*
 * Checks the templates of the first friends against the species data and reports each fault on its
 * row.
 */
namespace Kelvo.Intro;

internal static class SelectGlimbleChecks
{
    [ContentCheck]
    private static void EveryTemplateIsACreature(IReadOnlyList<SelectGlimbleParameterSet> sets, GlimbleDataSet species, ContentFaults faults)
    {
        foreach (var row in sets.SelectMany(set => set.m_datas))
        {
            if (row.m_monsterNo is <= MonsterNo.Null or >= MonsterNo.Max)
            {
                faults.Add(row, "The template names no species.");
                // The number serves as an index into the species data below, so a row without a
                // valid one must not get that far.
                continue;
            }
            foreach (var skill in row.m_uniqueSkills.Where(skill => skill != SkillID.Invalid && !species.m_datas[(int)row.m_monsterNo].skillIDs.Contains(skill)))
                faults.Add(row, $"{row.m_monsterNo} never learns {skill}. It learns {string.Join(", ", species.m_datas[(int)row.m_monsterNo].skillIDs)}.");
        }
    }
}
