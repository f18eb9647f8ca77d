/*
 * Ties a SocialPlatform to the name and picture name shown for it.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
enum class SocialPlatform : int;

/// A network as the player sees it.
class SocialNetworkInfo final : public engine::Object
{
public:
    // Both strings are taken by value and moved, so passing temporaries avoids a copy.
    SocialNetworkInfo(SocialPlatform platform, std::string name, std::string pictureName)
        : Platform(platform),
          Name(std::move(name)),
          PictureName(std::move(pictureName))
    {
    }

    SocialPlatform Platform;
    std::string Name;
    std::string PictureName;
};
}
