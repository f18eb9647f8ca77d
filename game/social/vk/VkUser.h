/*
 * Copies one user from a VK answer into texts. The picture comes from "photo_50", which requests
 * must ask for.
 */
#pragma once

#include "game/social/hub/NetworkAnswers.h"

namespace KV::Vkontakte
{
struct VkUser
{
    std::string Id;
    std::string FirstName;
    std::string LastName;
    std::string AvatarUrl;

    static VkUser From(const engine::Json& user)
    {
        return {TextIn(user["id"]), TextIn(user["first_name"]), TextIn(user["last_name"]), TextIn(user["photo_50"])};
    }
};
}
