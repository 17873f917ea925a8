/*
 * Gives each species a fixed number, 1 to 151 without gaps, between Null at 0 and Max at 152; the
 * numbers are written out so that moving a name in the list cannot shift the others.
 */
namespace Kelvo.Glimble;

/// <summary>
/// The number of a species, as saves, tables and texts know it. Some numbers have a role of their own in the rules:
/// 132 takes the shape of others, 133 grows three ways, and 144 to 146, 150 and 151 are the special ones.
/// </summary>
public enum MonsterNo
{
    /// <summary>
    /// As 0 is the default of an enum, a field that was not set or a fresh array element reads as
    /// Null and not as a species.
    /// </summary>
    Null = 0,
    Tassleep = 1, Duvorn = 2, Almoink = 3, Radipop = 4, Rootunda = 5, Porcelynx = 6, Toastapir = 7, Grillapir = 8,
    Barlop = 9, Oathare = 10, Humdip = 11, Nectarry = 12, Billow = 13, Mastork = 14, Spadget = 15, Crabana = 16,
    Patchaw = 17, Burlcaw = 18, Tulipeal = 19, Dangleam = 20, Possumbra = 21, Tootstool = 22, Orchestool = 23,
    Flouncelle = 24, Cumulet = 25, Nimbeluga = 26, Stratocete = 27, Needlet = 28, Conifurl = 29, Pepperoost = 30,
    Millhoot = 31, Thrumcub = 32, Bearitone = 33, Mantronome = 34, Galoshell = 35, Sieveling = 36, Strainapin = 37,
    Brollet = 38, Brolleron = 39, Rowdent = 40, Infusea = 41, Newtical = 42, Galleander = 43, Boaquet = 44,
    Petalune = 45, Cobblet = 46, Gateroo = 47, Menhirald = 48, Crumbuff = 49, Loafalo = 50, Billycoil = 51,
    Fulgibex = 52, Quopcorn = 53, Marbeetle = 54, Scaraglobe = 55, Scribadger = 56, Veerooster = 57, Pullovine = 58,
    Gherkinip = 59, Gherkator = 60, Bubblevain = 61, Gritpole = 62, Druzoad = 63, Starsniff = 64, Talpastra = 65,
    Curlime = 66, Edamouse = 67, Emmentail = 68, Batwurst = 69, Clovelle = 70, Garlerina = 71, Marmalume = 72,
    Eggsquire = 73, Zephray = 74, Kitempest = 75, Creasling = 76, Foldswift = 77, Skirlet = 78, Emusette = 79,
    Kestrind = 80, Balload = 81, Dirigibull = 82, Tingazelle = 83, Tunoryx = 84, Rhubamingo = 85, Whirlwort = 86,
    Windmallow = 87, Muffloop = 88, Draughund = 89, Tockuckoo = 90, Sockobra = 91, Condigan = 92, Hedgepin = 93,
    Thimblehog = 94, Peepling = 95, Cluckella = 96, Matryhen = 97, Boxermine = 98, Gramollusk = 99, Tomoth = 100,
    Lollimock = 101, Yoyarn = 102, Fiddlyre = 103, Gosimmer = 104, Kettlander = 105, Brickalf = 106, Kilnoceros = 107,
    Matchupine = 108, Fumarmot = 109, Cosypus = 110, Sipvark = 111, Aardfizz = 112, Mitticuff = 113, Belflit = 114,
    Hournet = 115, Clackrab = 116, Flurridome = 117, Glisseal = 118, Coveray = 119, Chugpillar = 120, Trundlepod = 121,
    Locomillion = 122, Icicalf = 123, Fondayak = 124, Himalayak = 125, Peafrost = 126, Melodillo = 127, Flanatee = 128,
    /// <summary>
    /// Impostamp and Knitabob are the 132 and 133 that the summary gives a role of their own, so
    /// they cannot trade numbers with a neighbour.
    /// </summary>
    Pearlaron = 129, Urchindy = 130, Concertusk = 131, Impostamp = 132, Knitabob = 133, Hobbifin = 134, Rockampus = 135,
    Semaphish = 136, Postopus = 137, Fawnemone = 138, Reefallow = 139, Stagatoll = 140, Nutclaw = 141, Cygnap = 142,
    /// <summary>
    /// Maelurn, Halorne and Follember are the special 144 to 146; the other two special ones, 150
    /// and 151, are Gormlorn and Pipkember.
    /// </summary>
    Serviswan = 143, Maelurn = 144, Halorne = 145, Follember = 146, Hippouch = 147, Baratross = 148, Pharaffe = 149,
    Gormlorn = 150, Pipkember = 151,
    /// <summary>
    /// One past the last species, not a species itself: an array of this length has a slot for each
    /// number, with slot 0 for Null. It is a written number too, so it must be raised by hand when
    /// a species is added.
    /// </summary>
    Max = 152,
}
