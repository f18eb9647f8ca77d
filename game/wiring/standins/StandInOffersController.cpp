/*
 * Starts no timer for offers, so an end time passed in is forgotten and nothing expires.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/ads/IOffersController.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInOffersController final : public StandIn<IOffersController>
{
public:
    void StartOrUpdateTimer(int endTime) override {}
};

ENGINE_CLASS(StandInOffersController)
}
