#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The account that a login or a registration is meant for. Mail is the account with an e-mail address.
ENGINE_ENUM(TypeExternalPlatform, Undefined = 0, Android = 1, IOS = 2, UWP = 3, Facebook = 4, Vkontakte = 5,
    Odnoklassniki = 6, Mail = 7, AllPlatforms = 8)
}
