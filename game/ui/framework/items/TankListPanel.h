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
/// A row of class icons for the vehicles of both teams: team 0 left of the centre, the other team right of it.
class TankListPanel final : public engine::Component, public virtual IKELEventHandler
{
public:
    std::string Description() const;
    void SetDescription(const std::string& name);   // renames the object

    void AddNewItem(int playerID, int team, const IUnitBattle& unit);
    void RemoveItem(int playerID, int unitID);   // greys the icon and leaves it in place

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    struct Entry
    {
        int team = 0;
        int index = 0;   // in steps from the centre
        engine::Ref<IItem> item;
    };
    using Key = std::string;   // of a player's vehicle
    static Key KeyOf(int playerID, int unitID);
    int FreeIndex(int team) const;

    engine::OrderedMap<Key, Entry> m_items;
};
}
