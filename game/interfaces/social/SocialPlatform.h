#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The network that the player is logged in through. SocialType and TypeExternalPlatform number the same networks
/// differently: convert by name.
ENGINE_ENUM(SocialPlatform, Undefined = 0, Facebook = 1, Vkontakte = 2, Odnoklassniki = 3, Mail = 4)
}
