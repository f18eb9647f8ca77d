/*
 * Applies ENGINE_CLASS to TutorialController, whose methods are defined inline.
 */
#include "game/progression/lessons/TutorialController.h"

#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TutorialController)
}
