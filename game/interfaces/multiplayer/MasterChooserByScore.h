#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"

namespace engine
{
struct RoomPlayer;
}

namespace KV::NET::Master
{
class IMasterChooseFactors;

/// The better one of two players.
ENGINE_ENUM(MasterBest, Error = 0, First = 1, Second = 2, Both = 3)

/// Finds the player whose device and connection suit a master best.
class MasterChooserByScore final : public engine::Object
{
public:
    int GetScores(const engine::RoomPlayer& player) const;
    int GetScores(const std::string& factor, const engine::RoomPlayer& player) const;
    engine::OrderedMap<std::string, int> GetFactorsValue(const engine::RoomPlayer& player) const;

    MasterBest Choose(const engine::RoomPlayer& player1, const engine::RoomPlayer& player2) const;
    /// These give the player's number in the room. Of equal players the earlier one wins, the present master before
    /// all.
    int Choose(const std::vector<engine::Ref<engine::RoomPlayer>>& players) const;   // -1 without players
    int Choose(const std::vector<engine::Ref<engine::RoomPlayer>>& players, const engine::RoomPlayer& currentMaster,
        int ignoreId) const;

private:
    engine::Injected<IMasterChooseFactors> m_factors;
};
}
