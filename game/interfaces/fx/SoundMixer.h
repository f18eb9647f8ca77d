#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Groups of sounds. A group's clips lie in the bundle of its name, "sounds/shots".
ENGINE_ENUM(SoundMixer, None = 0, Speech = 1, Effect = 2, Ambience = 3, Music = 4, UI = 5, Master = 6, Explosion = 7,
    Shots = 8, Crash = 9, Hits = 10, Engine = 11, Collisions = 12)
}
