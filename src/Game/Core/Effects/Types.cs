namespace Kelvo.Effect;

/// <summary>
/// The numbers of the visual effects. Most come in families with one member for each element; tables and skills store the
/// numbers, so they stay as they are.
/// </summary>
public enum Types
{
    // A swat close up: one puff in front of the user.
    E_BS_Wool = 0, E_BS_Ember = 3, E_BS_Rain = 6, E_BS_Song = 9, E_BS_Grain = 12, E_BS_Bark = 15, E_BS_Leaf = 40,
    E_BS_Dusk = 43, E_BS_Stone = 46, E_BS_Spice = 49, E_BS_Breeze = 52, E_BS_Zest = 55, E_BS_Brass = 58,
    E_BS_Sugar = 61, E_BS_Tide = 64, E_BS_Frost = 67, E_BS_Soot = 70, E_BS_Petal = 73,

    // A small thing that flies.
    E_BR_Wool = 1, E_BR_Ember = 4, E_BR_Rain = 7, E_BR_Song = 10, E_BR_Grain = 13, E_BR_Bark = 16, E_BR_Leaf = 41,
    E_BR_Dusk = 44, E_BR_Stone = 47, E_BR_Spice = 50, E_BR_Breeze = 53, E_BR_Zest = 56, E_BR_Brass = 59,
    E_BR_Sugar = 62, E_BR_Tide = 65, E_BR_Frost = 68, E_BR_Soot = 71, E_BR_Petal = 74,

    // What bursts where a hit lands.
    E_BD_Wool = 2, E_BD_Ember = 5, E_BD_Rain = 8, E_BD_Song = 11, E_BD_Grain = 14, E_BD_Bark = 17, E_BD_Leaf = 42,
    E_BD_Dusk = 45, E_BD_Stone = 48, E_BD_Spice = 51, E_BD_Breeze = 54, E_BD_Zest = 57, E_BD_Brass = 60,
    E_BD_Sugar = 63, E_BD_Tide = 66, E_BD_Frost = 69, E_BD_Soot = 72, E_BD_Petal = 75,

    // A stream or wave that goes forward, and the wake of a dash.
    E_BW_Wool = 78, E_BW_Ember = 79, E_BW_Rain = 80, E_BW_Song = 81, E_BW_Grain = 82, E_BW_Bark = 83, E_BW_Leaf = 84,
    E_BW_Dusk = 85, E_BW_Stone = 86, E_BW_Spice = 87, E_BW_Breeze = 88, E_BW_Zest = 89, E_BW_Brass = 90,
    E_BW_Sugar = 91, E_BW_Tide = 92, E_BW_Frost = 93, E_BW_Soot = 94, E_BW_Petal = 95,

    // A patch that stays on the ground.
    E_BG_Wool = 96, E_BG_Ember = 97, E_BG_Rain = 98, E_BG_Song = 99, E_BG_Grain = 100, E_BG_Bark = 101,
    E_BG_Leaf = 102, E_BG_Dusk = 103, E_BG_Stone = 104, E_BG_Spice = 105, E_BG_Breeze = 106, E_BG_Zest = 107,
    E_BG_Brass = 108, E_BG_Sugar = 109, E_BG_Tide = 110, E_BG_Frost = 111, E_BG_Soot = 112, E_BG_Petal = 113,

    // A big, heavy thing that flies or falls.
    E_BB_Wool = 114, E_BB_Ember = 115, E_BB_Rain = 116, E_BB_Song = 117, E_BB_Grain = 118, E_BB_Bark = 119,
    E_BB_Leaf = 120, E_BB_Dusk = 121, E_BB_Stone = 122, E_BB_Spice = 123, E_BB_Breeze = 124, E_BB_Zest = 125,
    E_BB_Brass = 126, E_BB_Sugar = 127, E_BB_Tide = 128, E_BB_Frost = 129, E_BB_Soot = 130, E_BB_Petal = 131,

    // A ring that whirls around the user.
    E_BC_Wool = 132, E_BC_Ember = 133, E_BC_Rain = 134, E_BC_Song = 135, E_BC_Grain = 136, E_BC_Bark = 137,
    E_BC_Leaf = 138, E_BC_Dusk = 139, E_BC_Stone = 140, E_BC_Spice = 141, E_BC_Breeze = 142, E_BC_Zest = 143,
    E_BC_Brass = 144, E_BC_Sugar = 145, E_BC_Tide = 146, E_BC_Frost = 147, E_BC_Soot = 148, E_BC_Petal = 149,

    // A large burst to all sides.
    E_BCB_Wool = 150, E_BCB_Ember = 151, E_BCB_Rain = 152, E_BCB_Song = 153, E_BCB_Grain = 154, E_BCB_Bark = 155,
    E_BCB_Leaf = 156, E_BCB_Dusk = 157, E_BCB_Stone = 158, E_BCB_Spice = 159, E_BCB_Breeze = 160, E_BCB_Zest = 161,
    E_BCB_Brass = 162, E_BCB_Sugar = 163, E_BCB_Tide = 164, E_BCB_Frost = 165, E_BCB_Soot = 166, E_BCB_Petal = 167,

    // Things that shower down on a patch.
    E_BGB_Wool = 168, E_BGB_Ember = 169, E_BGB_Rain = 170, E_BGB_Song = 171, E_BGB_Grain = 172, E_BGB_Bark = 173,
    E_BGB_Leaf = 174, E_BGB_Dusk = 175, E_BGB_Stone = 176, E_BGB_Spice = 177, E_BGB_Breeze = 178, E_BGB_Zest = 179,
    E_BGB_Brass = 180, E_BGB_Sugar = 181, E_BGB_Tide = 182, E_BGB_Frost = 183, E_BGB_Soot = 184, E_BGB_Petal = 185,

    // The small burst of one hit among many.
    E_BD_S_Wool = 212, E_BD_S_Ember = 213, E_BD_S_Rain = 214, E_BD_S_Song = 215, E_BD_S_Grain = 216,
    E_BD_S_Bark = 217, E_BD_S_Leaf = 218, E_BD_S_Dusk = 219, E_BD_S_Stone = 220, E_BD_S_Spice = 221,
    E_BD_S_Breeze = 222, E_BD_S_Zest = 223, E_BD_S_Brass = 224, E_BD_S_Sugar = 225, E_BD_S_Tide = 226,
    E_BD_S_Frost = 227, E_BD_S_Soot = 228, E_BD_S_Petal = 229,

    // The puff with which the user lets go of something.
    E_BM_Wool = 272, E_BM_Ember = 273, E_BM_Rain = 274, E_BM_Song = 275, E_BM_Grain = 276, E_BM_Bark = 277,
    E_BM_Leaf = 278, E_BM_Dusk = 279, E_BM_Stone = 280, E_BM_Spice = 281, E_BM_Breeze = 282, E_BM_Zest = 283,
    E_BM_Brass = 284, E_BM_Sugar = 285, E_BM_Tide = 286, E_BM_Frost = 287, E_BM_Soot = 288, E_BM_Petal = 289,

    // General
    E_touch = 30,
    E_EF_damage00 = 31,
    E_EF_damage01 = 32,
    E_SC_bikkuri = 37,
    E_SC_decoy = 39,
    E_EF_deadball = 77,
    E_EF_Charge = 186,
    E_evolve_in = 244,
    E_evolve_out = 245,
    E_EF_damage_boss = 248,
    E_EF_damage_boss_end = 249,
    E_BD_Critical = 254,
    E_EF_Heal = 255,
    E_EF_Return = 195,
    E_EF_damage_gimmick = 261,
    E_EF_damage_lastboss = 265,
    E_EF_instructBlue = 266,
    E_EF_instructGreen = 267,
    E_EF_instructRed = 268,
    E_EF_Smoke = 269,
    E_SP_Escape = 290,
    E_SP_Hit_Training = 291,

    // States of a body
    E_EF_DamageUp = 187,
    E_EF_DamageDown = 188,
    E_EF_DefenseUp = 189,
    E_EF_DefenseDown = 193,
    E_EF_SpeedUp = 194,
    E_EF_SpeedDown = 207,
    E_EF_ResistUp = 201,
    E_EF_ResistDown = 202,
    E_EF_Poison = 203,
    E_EF_Paralysis = 204,
    E_EF_Sleep = 206,
    E_EF_Freeze = 256,
    E_EF_Burn = 208,
    E_SP_Panic = 190,
    E_EF_Stillbind = 247,

    // Skills with a look of their own
    E_SP_Decoy = 18,
    E_SP_WholeSpiceRack = 19,
    E_SP_TowerClock = 20,
    E_SP_WholeHillside = 21,
    E_SP_BothEnds = 22,
    E_SP_GrandFinale = 23,
    E_SP_WeatherFront = 24,
    E_SP_CakeTower = 25,
    E_SP_WholeGarden = 26,
    E_SP_Timber = 27,
    E_SP_QuietEclipse = 28,
    E_SP_HighWater = 29,
    E_SP_SittingMountain = 33,
    E_SP_FullBloom = 34,
    E_SP_EmptyPlate = 35,
    E_SP_ColdPot = 36,
    E_SP_SyrupRibbon = 292,
    E_SP_ChalkLine = 293,
    E_SP_MarchingGears = 294,
    E_SP_RoseHedge = 295,

    /// <summary>No effect.</summary>
    Unknown = 0xFFFF,
}
