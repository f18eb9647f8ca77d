/*
 * Labels a subscriber by its run-time class and object name, as "[Class] object".
 */
#include "game/ui/battle/common/SubscriberController.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
std::string SubscriberController::Description() const
{
    return "[" + Class::Of(typeid(*this)).Name() + "] " + Here().Name;
}
}
