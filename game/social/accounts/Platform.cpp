/*
 * Stores the platform's type, which has no setter and stays fixed.
 */
#include "game/social/accounts/Platform.h"

namespace KV
{
Platform::Platform(TypeExternalPlatform type) : m_typePlatform(type) {}
}
