#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The game server's numbers of the maps. The names are those of the scenes.
ENGINE_ENUM(MapId, scn_main = 27, scn_clear = 28, scnh_standard = 29, scnh_premium = 30, scnh_standard_New_Year = 31,
    scnh_premium_New_Year = 32, scnh_standard_Halloween = 33, scnh_premium_Halloween = 34, scnb_tutor = 60,
    scnb_flotsa_1 = 701, scnb_flotsa_2 = 702, scnb_flotsa_3 = 703, scnb_flotsa_4 = 704, scnb_flotsa_5 = 705,
    scnb_flotsa_6 = 706, scnb_flotsa_7 = 707, scnb_flotsa_8 = 708, scnb_flotsa_9 = 709, scnb_flotsa_10 = 710,
    scnb_flotsa_11 = 711, scnb_flotsa_12 = 12, scnb_01_Tutorial = 801, scnb_02_Secret_weapon = 802,
    scnb_03_Dora_Island = 803, scnb_04_Ghost_Town = 804, scnb_05_Tirpiz = 805, scnb_06_Egipet = 806,
    scnb_07_Landing_in_Normandy = 807, random_map = 1000)
}
