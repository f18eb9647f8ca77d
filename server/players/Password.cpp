#include "server/players/Password.h"

#include <crypt.h>

#include "server/http/Digest.h"

namespace server
{

namespace
{

std::string Hash(const std::string& password, const std::string& setting)
{
    auto work = std::make_unique<crypt_data>();
    const char* hash = crypt_r(password.c_str(), setting.c_str(), work.get());
    if (!hash || hash[0] == '*')
        throw std::runtime_error("The system can't hash passwords");
    return hash;
}

}

std::string HashPassword(const std::string& password)
{
    char setting[CRYPT_GENSALT_OUTPUT_SIZE];
    if (!crypt_gensalt_rn(nullptr, 0, nullptr, 0, setting, sizeof setting))
        throw std::runtime_error("The system gives no salt");
    return Hash(password, setting);
}

bool IsPassword(const std::string& password, const std::string& hash) { return SameSecret(Hash(password, hash), hash); }

}
