#pragma once

#include "engine/scene/Component.h"

namespace KV
{
enum class KELWindow : int;

/// Hides its object, with the buttons on it, as long as the game lacks the window that they open.
class NeedsWindow final : public engine::Component
{
public:
    static bool IsThere(KELWindow window);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    KELWindow m_window{};
};
}
