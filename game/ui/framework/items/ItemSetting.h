/*
 * Declares a row with two texts, of which UpdateText changes only the value.
 */
#pragma once

#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Text;
}

namespace KV
{
class Clamper;
// With the underlying type given, the enum can be passed by value without its list of values.
enum class Setting : int;
}

namespace KV::UI
{
/// A parameter of a vehicle with its value.
class ItemSetting final : public ListedItem
{
public:
    void Initialize(const engine::ValueList& parameters) override;
    // The Clamper is read during the call and not kept, so later changes need UpdateText.
    void Init(int index, Setting setting, const Clamper& value);
    using ListedItem::Init;
    void Move(int index) override;
    void UpdateText(const std::string& text) override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Text> m_key;
    engine::Ref<engine::Text> m_value;
};
}
