/*
 * Finds a player's social account by trying each platform's lower-case name as a key; the first
 * one with a non-empty id wins, and without one the result is null.
 */
#include "game/interfaces/chat/Social.h"

#include "engine/base/Format.h"
#include "engine/base/text/Text.h"
#include "game/core/json/JsonPrefs.h"

using namespace engine;

namespace Tavro::Models
{
Ref<Social> Social::Create(const KV::JsonPrefs& json)
{
    for (KV::SocialPlatform platform : Members<KV::SocialPlatform>())
        if (std::string uid = json.ValueString(Lower(NameOf(platform)), ""); !uid.empty())
            return New<Social>(platform, std::move(uid));
    return {};
}

std::string Social::ToString() const { return Format("[Social: Platform={0}, Uid={1}]", Platform, Uid); }
}
