/*
 * Builds requests whose method name is a group and a method joined by a dot. The structs for the
 * groups give their prefix to VkApiBase, and their methods pass the caller's fields on to
 * PrepareRequest. The VkRequest that comes back has already been sent by its constructor, so
 * calling one of these methods has an effect even when the result is dropped.
 */
#pragma once

#include "game/social/vk/VkRequest.h"

// The methods of VK's web API that the game uses, in VK's groups: `VkApi::Users().Get(parameters)`.
namespace KV::Vkontakte
{
class VkApiBase
{
protected:
    using Parameters = engine::WebFields;

    explicit VkApiBase(std::string group) : m_group(std::move(group)) {}
    VkRequest PrepareRequest(const char* method, Parameters parameters) const
    {
        // The group "users" and the method "get" make "users.get", which VkRequest puts after
        // "/method/" in the address.
        return {m_group + "." + method, std::move(parameters)};
    }

private:
    std::string m_group;
};

struct VkApiUsers : VkApiBase
{
    VkApiUsers() : VkApiBase("users") {}
    VkRequest Get(Parameters parameters) const { return PrepareRequest("get", parameters); }
};

struct VkApiFriends : VkApiBase
{
    VkApiFriends() : VkApiBase("friends") {}
    VkRequest GetAppUsers(Parameters parameters = {}) const { return PrepareRequest("getAppUsers", parameters); }
    VkRequest GetOnline(Parameters parameters = {}) const { return PrepareRequest("getOnline", parameters); }
};

struct VkApiGroups : VkApiBase
{
    VkApiGroups() : VkApiBase("groups") {}
    VkRequest IsMember(Parameters parameters) const { return PrepareRequest("isMember", parameters); }
    VkRequest Join(Parameters parameters) const { return PrepareRequest("join", parameters); }
    VkRequest GetById(Parameters parameters) const { return PrepareRequest("getById", parameters); }
};

struct VkApiApps : VkApiBase
{
    VkApiApps() : VkApiBase("apps") {}
    VkRequest GetFriendsList(Parameters parameters) const { return PrepareRequest("getFriendsList", parameters); }
    VkRequest SendRequest(Parameters parameters) const { return PrepareRequest("sendRequest", parameters); }
};

namespace VkApi
{
using Users = VkApiUsers;
using Friends = VkApiFriends;
using Groups = VkApiGroups;
using Apps = VkApiApps;
}
}
