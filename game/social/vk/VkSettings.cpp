/*
 * Loads the identifiers from a resource, whose field names Fields ties to the members. Where the
 * resource isn't found, Instance returns a new object at each call, so callers needn't check for
 * null.
 */
#include "game/social/vk/VkSettings.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VkSettings)

Ref<VkSettings> VkSettings::Instance()
{
    Ref<VkSettings> settings = Resources::Load<VkSettings>("SocialNetworksSettings/VkSettings");
    return settings ? settings : New<VkSettings>();
}

void VkSettings::Fields(FieldList& fields)
{
    fields("mobileAppId", MobileAppId)("levelImgIds", LevelImgIds)("achievementImgIds", AchievementImgIds);
    fields("gameGroupId", GameGroupId)("vkGamingGroupId", VkGamingGroupId)("winPhoneProductId", WinPhoneProductId);
}
}
