/*
 * Provides the player's identity for Steam through ISteamData. The name and the identifier come
 * from the scene data by way of Fields and are returned unchecked, so they are empty until filled.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/social/ISteamData.h"

using namespace engine;

namespace KV
{
/// The player's identity in a build for Steam.
class SteamUserData final : public NodeSenderBase, public virtual ISteamData
{
public:
    // The number comes from the shared game data, not from a field here, and is turned into
    // decimal text.
    std::string AppID() const override { return std::to_string(m_gameData->SteamAppId()); }
    std::string UserName() const override { return m_userName; }
    std::string UserID() const override { return m_userId; }

    void Fields(FieldList& fields) override
    {
        NodeSenderBase::Fields(fields);
        fields("userName", m_userName)("userId", m_userId);
    }

private:
    std::string m_userName;
    std::string m_userId;

    Injected<IGameData> m_gameData;
};

ENGINE_CLASS(SteamUserData)
}
