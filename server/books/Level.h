#pragma once

namespace server
{

/// A player's level, from 1 to 34.
int LevelOf(int experience);

}
