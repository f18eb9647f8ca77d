#pragma once

#include "game/social/vk/VkontakteBase.h"

namespace KV::Vkontakte::VKSdk
{
/// Returns the program's one bridge to VK, made at the first use: the Android plugin's where there is a Java side.
VkontakteBase& Instance();
}
