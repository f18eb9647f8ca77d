#include "game/ui/framework/items/ItemSetting.h"

#include "engine/base/Creatable.h"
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
    m_key->SetContent(NameOf(PickByValue<Setting>(parameters)));
    UpdateText(PickByValue<Clamper>(parameters)->ToString());
    Move(PickByValue<int>(parameters));
}

void ItemSetting::Move(int index) { m_rectTransform->SetAnchoredPosition({0, -(Height() + 4) * index}); }

void ItemSetting::UpdateText(const std::string& text) { m_value->SetContent(text); }
}
