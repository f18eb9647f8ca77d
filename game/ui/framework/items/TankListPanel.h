#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/interfaces/ui/IKELEventHandler.h"

namespace KV
{
class IItem;
class IUnitBattle;
}

namespace KV::UI
{
/// The vehicles of both sides as signs of their classes: team 0 to the left of the middle, the other to the right.
class TankListPanel final : public engine::Component, public virtual IKELEventHandler
{
public:
    void AddNewItem(int playerID, int team, const IUnitBattle& unit);
    void RemoveItem(int playerID, int unitID);   // it stays, and turns grey

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    struct Entry
    {
        int team = 0;
        int place = 0;   // in steps from the middle
        engine::Ref<IItem> item;
    };
    using Key = std::string;   // of a player's vehicle
    static Key KeyOf(int playerID, int unitID);

    engine::OrderedMap<Key, Entry> m_items;
};
}
