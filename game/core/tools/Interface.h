#pragma once

#include "game/core/tools/Game.h"

/// A product's interface. Its name is also that of its resources folder and, in lower case, the prefix of its bundles.
ENGINE_ENUM(Interface, Undefined = -1, Cobaltine = 0, Meridex, Pebblon, Orbitra, Fathomel, Skyreach, Rotorfall, Flotsa,
    QLM, Hullstorm, Bastiel, Dustline = 25)

/// Returns the interface that has the game's name.
inline Interface ToInterface(Game game)
{
    return engine::Parse<Interface>(engine::NameOf(ClearGameFlags(game))).value_or(Interface::Undefined);
}
