#pragma once

#include "engine/resources/Asset.h"

namespace KV
{
/// The web addresses of the social networks.
class SocialSites final : public engine::Asset
{
public:
    static const SocialSites& Instance();

    std::string vk;   // ends with a slash
    std::string vkApi;
    std::string vkGroupPage;
    std::string ok;
    std::string okGames;   // a game's name follows
    std::string okGamePage;
    std::string facebook;   // these three end with a slash
    std::string facebookGraph;
    std::string facebookCanvas;
    std::string portalApps;   // an application's id follows
    std::string portalAppsSecure;

    void Fields(engine::FieldList& fields) override;
};
}
