/*
 * Composes one line of text from two names and a localized action, tints it by team and places it
 * by index.
 */
#include "game/ui/framework/items/ItemBattleChat.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/ILocalization.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(ItemBattleChat)

void ItemBattleChat::Fields(FieldList& fields)
{
    ListedItem::Fields(fields);
    fields("label", m_label)("colors", m_colors);
}

void ItemBattleChat::Initialize(const ValueList& parameters)
{
    // Positions count within one type: strings 0 to 2 are performer, action and victim, and the
    // team is the second int.
    Initialize(0, PickByValue<std::string>(parameters, 0), PickByValue<std::string>(parameters, 1),
        PickByValue<std::string>(parameters, 2), PickByValue<int>(parameters, 1));
}

void ItemBattleChat::Initialize(
    int index, const std::string& performer, const std::string& action, const std::string& victim, int team)
{
    // A team without a colour keeps the label's present tint: with two colours, that means -1 or
    // 2.
    if (team >= 0 && team < int(m_colors.size()))
        m_label->SetTint(m_colors[team]);
    // Names are escaped so that markup characters in them appear as text.
    m_label->SetContent(EscapeMarkup(performer) + " " + m_localization->Localize(action) + " " + EscapeMarkup(victim));
    Move(index);
}

// With a height of 30, index 2 gives y = 60.
void ItemBattleChat::Move(int index) { m_rectTransform->SetAnchoredPosition({0, Height() * index}); }
}
