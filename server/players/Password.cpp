/*
 * Hashes passwords with the system's crypt library and checks whether a new one is acceptable.
 */
#include "server/players/Password.h"

#include <crypt.h>

#include "server/Text.h"

namespace server
{

std::string HashPassword(const std::string& password, const std::string& setting)
{
    char newSetting[CRYPT_GENSALT_OUTPUT_SIZE];
    // The null prefix and zeros let the library choose its method, cost and random salt. It
    // returns null when it fails, which ends as an empty hash.
    const char* used =
        setting.empty() ? crypt_gensalt_rn(nullptr, 0, nullptr, 0, newSetting, sizeof newSetting) : setting.c_str();
    auto work = std::make_unique<crypt_data>();
    const char* hash = used ? crypt_rn(password.c_str(), used, work.get(), sizeof *work) : nullptr;
    return hash ? hash : "";
}

bool IsWellFormedPassword(const std::string& password)
{
    constexpr int shortest = 4, longest = 128;
    // The library's limit is in bytes, while the other two count characters, which can take
    // several bytes each.
    return password.size() < CRYPT_MAX_PASSPHRASE_SIZE && password.find('\0') == std::string::npos &&
        Length(password) >= shortest && Length(password) <= longest;
}

}
