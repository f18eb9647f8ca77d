#pragma once

#include "engine/base/objects/Action.h"
#include "engine/widgets/Selectable.h"

namespace KV
{
/// A button for developers' panels, which don't use the game's window framework.
class PushButton final : public engine::Selectable
{
public:
    engine::Action<> Clicked;

    void PointerClicked() override { Clicked(); }
    void Fields(engine::FieldList& fields) override;
};
}
