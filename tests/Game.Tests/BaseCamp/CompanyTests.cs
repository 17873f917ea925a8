/*
 * Fills the camp with friends and guests and checks where they stand: in groups, on each other,
 * clear of things and out of the way of guests and dishes. Fill prepares the save before the camp
 * opens, and Arrange then places everybody anew as often as a test needs. Since one arrangement
 * proves little, the tests of places repeat it and look at each result. The last test needs no
 * camp and asks the data directly which groups suit given natures.
 */
namespace Kelvo.Tests.BaseCamp;

using Xunit;

public sealed class CompanyTests
{
    [Fact]
    public void EverybodyFindsAPlaceAndSomeStandOnEachOther()
    {
        using var camp = new CampHost(Fill);
        var field = BaseCampFieldManager.instance;
        var (groups, towers) = (0, 0);
        for (var round = 0; round < 30; round++)
        {
            Arrange(field);
            // Fill offers more friends than that: the camp shows 20 creatures, guests included.
            Assert.Equal(20, field.creatures.Count);
            Assert.All(field.creatures, static creature => Assert.Matches("^(Time_Visit|Cooking_Visit_2|Group_Action_|Free_Move_)", creature.transform.parent!.sceneObject.name));
            foreach (var group in field.creatures.Where(static creature => creature.IsPlayGroupMotion).GroupBy(static creature => creature.transform.parent))
            {
                groups++;
                var height = 0f;
                // Whoever is above the ground of the group stands on another. In order of height,
                // each must be higher than the one before, so two at the same height would fail.
                foreach (var member in group.Where(static member => member.transform.localPosition.Y > 0).OrderBy(static member => member.transform.localPosition.Y))
                {
                    Assert.True(member.transform.localPosition.Y > height);
                    Assert.True(member.IsLayer);
                    height = member.transform.localPosition.Y;
                    towers++;
                }
            }
        }
        // The checks in the loops also pass when there is nothing to check. These counts make sure
        // that there was: more than two groups a round, and a tower now and then.
        Assert.True(groups > 60 && towers > 10, $"{groups} groups, {towers} stand on others");
    }

    [Fact]
    public void NobodyTurnsTheBackOrStandsInAnother()
    {
        using var camp = new CampHost(Fill);
        var field = BaseCampFieldManager.instance;
        // Collected instead of asserted at once, so that a failure names everybody concerned in
        // all rounds.
        List<string> faults = [];
        for (var round = 0; round < 20; round++)
        {
            Arrange(field);
            foreach (var creature in field.creatures)
            {
                if (GroupPose.Aside(creature.pose.front) > 65)
                    faults.Add($"{Name(creature)} turns the back");
                if (!Navigation.HasRoom(creature.transform.position, 0.8f * creature.pose.radius))
                    faults.Add($"{Name(creature)} stands in a thing, or where goods can be put up");
                // Stops at the creature itself, so each pair is compared once. A tenth of the
                // distance is forgiven: radii of 1 and 1.5 need 2.25 instead of 2.5. A radius of 0
                // takes part in no comparison.
                foreach (var other in field.creatures.TakeWhile(other => other != creature))
                    if (Vector3.Distance(creature.pose.place, other.pose.place) < 0.9f * (creature.pose.radius + other.pose.radius) && creature.pose.radius * other.pose.radius > 0)
                        faults.Add($"{Name(creature)} stands in {Name(other)}");
            }
        }
        Assert.Empty(faults);

        static string Name(BaseCampCharacter creature) => $"{(MonsterNo)creature.SaveCharacterData.monsterNo} of {creature.transform.parent!.sceneObject.name}";
    }

    [Fact]
    public void NobodyPushesAGuestAway()
    {
        using var camp = new CampHost(Fill);
        var guest = BaseCampFieldManager.instance.creatures.First(static creature => creature.BaseCampCharaType == BaseCampCharacter.BaseCampCharacterType.Time);
        // The widest of those who walk about is the hardest to keep apart from the guest.
        var friend = BaseCampFieldManager.instance.creatures.Where(static creature => creature.isWandering).MaxBy(static creature => creature.pose.radius)!;
        var place = guest.transform.position;
        friend.NavMeshAgent!.Warp(place + 0.5f * Vector3.UnitZ);
        CampHost.Wait(3);
        // The guest must not have moved at all, so it is the friend who has to give way.
        Assert.Equal(place, guest.transform.position);
        Assert.True(Vector3.Distance(place, friend.transform.position) > 0.9f * (guest.pose.radius + friend.pose.radius), "The friend stays in the guest.");
    }

    [Fact]
    public void NobodyHidesADishThatIsServed()
    {
        using var camp = new CampHost(static save =>
        {
            Fill(save);
            var dish = save.visitCharacter.GetCookingPot(0);
            dish.ChangeState(SaveCookingPot.CookingPotState.Cooking);
            dish.SetVisitData(0, 0, 0, 1);
            // The only expedition the dish needs, so it is ready to be served.
            dish.PlusProgress();
        });
        var field = BaseCampFieldManager.instance;
        var large = field.creatures.Where(static creature => creature.isWandering).MaxBy(static creature => creature.pose.radius)!;
        // Sets the widest friend before the pot and sends it closer, so that it would stand there
        // while the dish is shown.
        large.NavMeshAgent!.Warp(camp.pot.transform.position - 5 * Vector3.UnitZ);
        large.NavMeshAgent.SetDestination(camp.pot.transform.position - 4 * Vector3.UnitZ);
        StepRunner.Start(BaseCampCookingManager.instance.PlayVisitState(camp.pot));
        camp.Wait(static () => CampHost.Find("Canvas_cook_fix(Clone)/Window/Serve") != null, "The dish");
        CampHost.Wait(2);
        var eye = EngineCamera.main!.transform.position;
        var dish = camp.pot.transform.position + 3 * Vector3.UnitY;
        // Looks along the line from the camera to a point 3 units above the pot's foot. Creatures
        // that are switched off don't count: hiding them is a valid way to clear the view.
        Assert.DoesNotContain(field.creatures, creature => creature.sceneObject.isActiveInHierarchy && creature.Get<Collider>().TryHit(eye, Vector3.Normalize(dish - eye), out _));

        camp.Tap("Canvas_cook_fix(Clone)/Window/Serve");
        camp.Wait(static () => CampHost.Find("Canvas_GetByebye(Clone)/Window") != null, "A guest");
        // Whoever was hidden for the dish must be back when the guest is greeted.
        Assert.All(field.creatures, static creature => Assert.True(creature.sceneObject.isActiveInHierarchy));
    }

    /// <summary>
    /// Offers friends of the species 5, 10 and so on up to 150, one guest who came with time, and
    /// as many as a pot can have at pot 2.
    /// </summary>
    private static void Fill(SaveData save)
    {
        for (var species = 1; species <= 30; species++)
            save.characterStorage.Add(Create(species * 5));
        save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, Create(7));
        for (var i = 0; i < VisitCharacter.CookingVisitMax; i++)
            save.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 2, Create(8 + i));
    }

    /// <summary>
    /// The creatures are placed before groups are formed from them. The steps after each part let
    /// it take effect before places are measured.
    /// </summary>
    private static void Arrange(BaseCampFieldManager field)
    {
        StepRunner.Start(field.InitializeCharacter());
        GameHost.Step(2);
        StepRunner.Start(field.InitializeGroupAction());
        GameHost.Step(2);
    }

    /// <summary>
    /// Two of the same nature are written twice. Without natures, the empty entry is dropped before
    /// it is parsed, and no group may be found.
    /// </summary>
    [Theory]
    [InlineData("Sizuka", "boketto")]
    [InlineData("Yutousei Yutousei", "taiki")]
    [InlineData("", "")]
    public void GroupsFitTheNaturesThatAreThere(string natures, string actions)
    {
        using var session = Session.Begin();
        var groups = Bundle.Open("datas_basecamp")!.Load<GroupDataSet>("GroupDataSet")!;
        GroupType[] types = [.. natures.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Enum.Parse<GroupType>)];
        Assert.Equal(actions, string.Join(' ', groups.GetDataListToGroupType(types).Select(groups.GetGroupActionType)));
    }

    private static SaveCharacterData Create(int species) =>
        ParameterCreator.CreateSaveCharacterData(new() { monsterNo = (MonsterNo)species, level = 5 }, hub.glimbleDataManager)!;
}
