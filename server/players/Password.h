#pragma once

#include <string>

namespace server
{

/// Thrown by a request that needs a password's hash. Hashing is slow, so it runs on the helper thread; the request then
/// runs again and finds the result in Exchange::PasswordHash.
struct HashNeeded
{
    std::string Password;
    std::string Setting;
};

/// A slow, salted password hash. `setting` is a stored hash, to reuse its salt, or empty for a new salt. Returns an
/// empty text when the system can't hash.
std::string HashPassword(const std::string& password, const std::string& setting);

/// Returns whether the text is a valid password: 4 to 128 characters, and no NUL, which would truncate it.
bool IsWellFormedPassword(const std::string& password);

}
