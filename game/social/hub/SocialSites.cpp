/*
 * Loads the networks' web addresses from a resource, so that they can be changed as data.
 */
#include "game/social/hub/SocialSites.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SocialSites)

const SocialSites& SocialSites::Instance()
{
    // The result is dereferenced at once, so the asset must exist under this path.
    return *Resources::Load<SocialSites>("SocialNetworksSettings/SocialSites");
}

void SocialSites::Fields(FieldList& fields)
{
    // Each text is the key of a value in the asset, so renaming one here means renaming it in the
    // data too.
    fields("vk", vk)("vkApi", vkApi)("vkGroupPage", vkGroupPage);
    fields("ok", ok)("okGames", okGames)("okGamePage", okGamePage);
    fields("facebook", facebook)("facebookGraph", facebookGraph)("facebookCanvas", facebookCanvas);
    fields("portalApps", portalApps)("portalAppsSecure", portalAppsSecure);
}
}
