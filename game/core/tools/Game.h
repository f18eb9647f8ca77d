#pragma once

#include "engine/base/Enum.h"

/// The product line: one source serves every edition. A value is a game, perhaps with the flag of a store's build.
ENGINE_ENUM(Game, Undefined = 0, Cobaltine = 1, Meridex = 16, Pebblon = 256, Orbitra = 4096, Fathomel = 65536,
    Skyreach = 1048576, Rotorfall = 16777216, Hullstorm = 8, Bastiel = 32, Dustline = 8192, AmazonBuild = 131072,
    XiaomiBuild = 262144, CobaltineAmazon = 131073, MeridexAmazon = 131088, PebblonAmazon = 131328,
    OrbitraAmazon = 135168, SkyreachAmazon = 1179648, FathomelAmazon = 196608, RotorfallAmazon = 16908288,
    HullstormAmazon = 131080, BastielAmazon = 131104, DustlineAmazon = 139264)

/// Returns the game without the flags of a store's build.
constexpr Game ClearGameFlags(Game game)
{
    return static_cast<Game>(
        static_cast<int>(game) & ~static_cast<int>(Game::AmazonBuild) & ~static_cast<int>(Game::XiaomiBuild));
}
