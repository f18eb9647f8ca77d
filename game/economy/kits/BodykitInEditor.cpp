#include "game/economy/kits/BodykitInEditor.h"

#include "engine/base/Creatable.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BodykitInEditor)
ENGINE_CLASS(DecalInEditor)

Json BodykitInEditor::ToDictionary() const
{
    Json prices = Json::List();
    for (const Price& price : pricesToGroups)
        prices.Add(price.ToDictionary());
    return Json::Object({{"id", id}, {"hidden", isHidden}, {"vip", isVip}, {"availabilityLevel", availabilityLevel},
        {"position", position}, {"lifetime", lifetime}, {"damageGain", damageGain},
        {"rocketDamageGain", rocketDamageGain}, {"armorGain", armorGain}, {"rofGain", rofGain},
        {"ircmRofGain", ircmRofGain}, {"speedGain", speedGain}, {"pricesToGroups", std::move(prices)}});
}

void BodykitInEditor::LoadFromDictionary(const Json& dictionary)
{
    id = ExtractOrDefault(dictionary, "id", 0);
    isHidden = ExtractOrDefault(dictionary, "hidden", false);
    isVip = ExtractOrDefault(dictionary, "vip", false);
    availabilityLevel = ExtractOrDefault(dictionary, "availabilityLevel", 0);
    position = ExtractOrDefault(dictionary, "position", 0);
    lifetime = ExtractOrDefault(dictionary, "lifetime", 0.0);
    for (auto [key, gain] : {std::pair("damageGain", &damageGain), std::pair("rocketDamageGain", &rocketDamageGain),
             std::pair("armorGain", &armorGain), std::pair("rofGain", &rofGain), std::pair("ircmRofGain", &ircmRofGain),
             std::pair("speedGain", &speedGain)})
        *gain = ExtractOrDefault(dictionary, key, 0.f);

    pricesToGroups.clear();
    for (const Json& row : dictionary["pricesToGroups"].Items())
        if (std::optional<Price> price = Price::From(row))
            pricesToGroups.push_back(*price);
}
}
