/*
 * Shows a setting's name and value as one row of a list. Initialize unpacks the parameters for
 * Init, which fills both texts and places the row; UpdateText later replaces the value alone.
 */
#include "game/ui/framework/items/ItemSetting.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(ItemSetting)

void ItemSetting::Fields(FieldList& fields)
{
    ListedItem::Fields(fields);
    fields("key", m_key)("value", m_value);
}

void ItemSetting::Initialize(const ValueList& parameters)
{
    // The Clamper is dereferenced without a test, so the parameters must contain one.
    Init(PickByValue<int>(parameters), PickByValue<Setting>(parameters), *PickByValue<Clamper>(parameters));
}

void ItemSetting::Init(int index, Setting setting, const Clamper& value)
{
    m_key->SetContent(NameOf(setting));
    UpdateText(value.ToString());
    Move(index);
}

void ItemSetting::Move(int index)
{
    constexpr float spacing = 4;
    // The spacing is part of each step: with a height of 20, index 2 gives y = -48.
    m_rectTransform->SetAnchoredPosition({0, -(Height() + spacing) * index});
}

void ItemSetting::UpdateText(const std::string& text) { m_value->SetContent(text); }
}
