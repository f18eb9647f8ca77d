#pragma once

namespace KV
{
/// The player as the desktop store knows him. Bound only there.
class ISteamData
{
public:
    virtual ~ISteamData() = default;

    virtual std::string AppID() const = 0;
    virtual std::string UserName() const = 0;
    virtual std::string UserID() const = 0;
};
}
