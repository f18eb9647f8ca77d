#pragma once

#include <string>

namespace server
{

/// A salted hash that takes its time, for the database.
std::string HashPassword(const std::string& password);
bool IsPassword(const std::string& password, const std::string& hash);

}
