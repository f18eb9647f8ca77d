/*
 * Moves a kit definition in and out of two forms: resource fields through Fields, and a Json
 * dictionary through ToDictionary and LoadFromDictionary. Both use WritePrices and ReadPrices for
 * the price list. The forms name some members differently, "isHidden" against "hidden" and "isVip"
 * against "vip", so their keys are not interchangeable. A new member has to be added to all three
 * methods to be kept in both.
 */
#include "game/economy/kits/BodykitInEditor.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BodykitInEditor)
ENGINE_CLASS(DecalInEditor)

void BodykitInEditor::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("id", id)("isHidden", isHidden)("isVip", isVip)("availabilityLevel", availabilityLevel);
    fields("position", position)("lifetime", lifetime)("damageGain", damageGain)("rocketDamageGain", rocketDamageGain);
    fields("speedGain", speedGain)("armorGain", armorGain)("rofGain", rofGain)("ircmRofGain", ircmRofGain);
    // The prices are not bound directly like the other members but pass through Json, with one
    // function to write them and one to read them.
    fields(
        "pricesToGroups", [this] { return WritePrices(); }, [this](const Json& prices) { ReadPrices(prices); });
}

Json BodykitInEditor::WritePrices() const
{
    Json prices = Json::List();
    for (const Price& price : pricesToGroups)
        prices.Add(price.ToDictionary());
    return prices;
}

Json BodykitInEditor::ToDictionary() const
{
    return Json::Object({{"id", id}, {"hidden", isHidden}, {"vip", isVip}, {"availabilityLevel", availabilityLevel},
        {"position", position}, {"lifetime", lifetime}, {"damageGain", damageGain},
        {"rocketDamageGain", rocketDamageGain}, {"armorGain", armorGain}, {"rofGain", rofGain},
        {"ircmRofGain", ircmRofGain}, {"speedGain", speedGain}, {"pricesToGroups", WritePrices()}});
}

// Overwrites the definition and does not merge: a gain that the dictionary lacks becomes 0 and
// loses its earlier value.
void BodykitInEditor::LoadFromDictionary(const Json& dictionary)
{
    id = ExtractOrDefault(dictionary, "id", 0);
    isHidden = ExtractOrDefault(dictionary, "hidden", false);
    isVip = ExtractOrDefault(dictionary, "vip", false);
    availabilityLevel = ExtractOrDefault(dictionary, "availabilityLevel", 0);
    position = ExtractOrDefault(dictionary, "position", 0);
    lifetime = ExtractOrDefault(dictionary, "lifetime", 0.0);
    // The pairs must all have the same type for this list to compile, so a member of another type
    // than the gains needs a line of its own.
    for (auto [key, gain] : {std::pair("damageGain", &damageGain), std::pair("rocketDamageGain", &rocketDamageGain),
             std::pair("armorGain", &armorGain), std::pair("rofGain", &rofGain), std::pair("ircmRofGain", &ircmRofGain),
             std::pair("speedGain", &speedGain)})
        *gain = ExtractOrDefault(dictionary, key, 0.f);

    ReadPrices(dictionary["pricesToGroups"]);
}

void BodykitInEditor::ReadPrices(const Json& prices)
{
    // Cleared so that a second load replaces the prices and doesn't add to them. Rows that give no
    // Price are skipped: of three rows with one unreadable, two remain.
    pricesToGroups.clear();
    for (const Json& row : prices.Items())
        if (std::optional<Price> price = Price::From(row))
            pricesToGroups.push_back(*price);
}
}
