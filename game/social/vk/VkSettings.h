#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/resources/Asset.h"
#include "game/interfaces/progression/AchievementsIds.h"

namespace KV
{
/// The game's identifiers at VK.
class VkSettings final : public engine::Asset
{
public:
    /// Has the defaults when the content lacks the asset.
    static engine::Ref<VkSettings> Instance();
    /// Has no effect: the game never writes the asset back.
    static void DirtyEditor() {}

    std::string MobileAppId;
    std::vector<std::string> LevelImgIds;
    engine::OrderedMap<AchievementId, std::string> AchievementImgIds;
    std::string GameGroupId = "0";
    std::string VkGamingGroupId;
    std::string WinPhoneProductId;

    void Fields(engine::FieldList& fields) override;
};
}
