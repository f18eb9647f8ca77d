#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/social/SocialPlatform.h"

namespace KV
{
class JsonPrefs;
}

namespace Tavro::Models
{
/// Who a player is in a social network.
class Social final : public engine::Object
{
public:
    Social() = default;
    Social(KV::SocialPlatform platform, std::string uid) : Platform(platform), Uid(std::move(uid)) {}
    Social(KV::SocialPlatform platform, std::string uid, std::string firstName, std::string lastName,
        std::string avatarUrl)
        : FirstName(std::move(firstName)),
          LastName(std::move(lastName)),
          AvatarURL(std::move(avatarUrl)),
          Platform(platform),
          Uid(std::move(uid))
    {
    }
    /// The first network that the answer names; none when it names none.
    static engine::Ref<Social> Create(const KV::JsonPrefs& json);

    std::string ToString() const;

    std::string FirstName;
    std::string LastName;
    std::string AvatarURL;
    KV::SocialPlatform Platform = KV::SocialPlatform::Undefined;
    std::string Uid;
};
}
