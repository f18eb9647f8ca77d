/*
 * Has nothing selected: the unit and consumable IDs stay 0 whatever the setters receive, and there
 * is no current unit.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/economy/IStore.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInStore final : public StandIn<IStore>
{
public:
    int CurrentUnitID() const override { return {}; }
    void SetCurrentUnitID(int id) override {}
    int CurrentConsumableID() const override { return {}; }
    void SetCurrentConsumableID(int id) override {}
    engine::Ref<IUnitHangar> CurrentUnit() const override { return {}; }
    // No offer or message follows from here.
    void NotEnoughMoney(engine::Ref<CurrencyValue> missing) override {}
};

ENGINE_CLASS(StandInStore)
}
