#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/physics/Collider.h"
#include "engine/rooms/SharedView.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
/// A volume of the map that kills the vehicles that this client drives when they enter it.
class UnitDeathTrigger final : public Component
{
public:
    void TriggerEntered(Collider& other) override
    {
        Ref<IUnitBehaviour> unit = m_collidersContainer->GetCollider(other).As<IUnitBehaviour>();
        // Each collider of the vehicle is reported; the first one kills it.
        if (unit && unit->SharedView()->IsMine() && !unit->IsDestroyed())
            Dispatcher::Send(
                EventId::UnitKilled, EventInfo_II(unit->OwnerID(), unit->OwnerID()), EventTargetType::ToAll);
    }

private:
    Injected<ICollidersContainer> m_collidersContainer;
};

ENGINE_CLASS(UnitDeathTrigger)
}
