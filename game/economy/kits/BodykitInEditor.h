#pragma once

#include "engine/scene/Component.h"
#include "game/core/values/Price.h"

namespace KV
{
/// A body kit as a scene defines it. It can be filled from a row of an outside list.
class BodykitInEditor : public engine::Component
{
public:
    int id = 0;
    bool isHidden = false;
    bool isVip = false;
    int availabilityLevel = 0;
    int position = 0;
    double lifetime = 0;
    float damageGain = 0;
    float rocketDamageGain = 0;
    float speedGain = 0;
    float armorGain = 0;
    float rofGain = 0;
    float ircmRofGain = 0;
    std::vector<Price> pricesToGroups;   // by vehicle group

    engine::Json ToDictionary() const;
    void LoadFromDictionary(const engine::Json& dictionary);
    void Fields(engine::FieldList& fields) override;

private:
    engine::Json WritePrices() const;
    void ReadPrices(const engine::Json& prices);
};

class DecalInEditor final : public BodykitInEditor
{
};
}
