#pragma once

#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Text;
}

namespace KV::UI
{
/// A label that shows a number of players.
class ItemMatchMaker final : public ItemUI
{
public:
    void Set(const std::string& count);
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Text> m_value;
};
}
