/*
 * Declares a list item whose text and tint are set by Initialize, while Move changes only its
 * place.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Text;
}

namespace KV
{
class ILocalization;
}

namespace KV::UI
{
/// A line of the kill feed, in its team's colour.
class ItemBattleChat final : public ListedItem
{
public:
    void Initialize(const engine::ValueList& parameters) override;
    // The action is a localization key, while performer and victim are shown as given.
    void Initialize(
        int index, const std::string& performer, const std::string& action, const std::string& victim, int team);
    void Move(int index) override;
    void Fields(engine::FieldList& fields) override;

private:
    // Initialize uses it without a null test, so Fields must have filled it before.
    engine::Ref<engine::Text> m_label;
    std::vector<engine::Colour> m_colors;   // by team
    engine::Injected<ILocalization> m_localization;
};
}
