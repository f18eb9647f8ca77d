#pragma once

namespace KV
{
/// A player of the game, as a social network's lists name him.
struct SocialPlayerInfo
{
    int id = 0;
    std::string nickName;
};
}
