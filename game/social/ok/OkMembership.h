#pragma once

#include "game/social/hub/NetworkAnswers.h"

namespace KV::SocialNetworks
{
/// Returns whether the answer of "group.getUserGroupsByIds" shows a member. A blocked one still counts.
inline bool IsOkGroupMember(const engine::Json& memberships)
{
    constexpr std::string_view members[] = {"ACTIVE", "BLOCKED", "MODERATOR", "ADMIN"};
    return std::ranges::count(members, FirstIn(memberships)["status"].Text()) > 0;
}
}
