#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class TDDBotDispatcher;
class UIAimer;
class UIAngler;

/// Marks the first bot of the sandbox on the screen, and turns the panel's needle towards it.
class BotPointer final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    engine::Ref<TDDBotDispatcher> m_dispatcher;
    engine::Ref<UIAimer> m_mark;
    engine::Ref<UIAngler> m_needle;
};
}
