#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class DropDown;
}

namespace KV
{
class IUI;
class IUIUnit;

/// A drop-down list of the player's vehicles, for a reward that goes to one of them.
class VehicleChoice
{
public:
    /// Lists the bought vehicles that fit, with the current one chosen if it does. Returns whether there is any.
    bool Fill(engine::DropDown& list, const IUI& ui, const std::function<bool(const IUIUnit&)>& fits);
    std::optional<int> ChosenID() const;

    /// Returns whether the vehicle could carry more shells in this slot.
    static bool HasRoomForShells(const IUIUnit& vehicle, int slotID);

private:
    engine::Ref<engine::DropDown> m_list;
    std::vector<int> m_ids;   // of the list's options
};
}
