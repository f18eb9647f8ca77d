#pragma once

#include "game/ui/framework/text/XTextBox.h"

namespace engine
{
class ScrollView;
}

namespace KV
{
/// A text box that scrolls back to its top whenever its text changes.
class ItemLicense final : public XTextBox
{
public:
    void Fields(engine::FieldList& fields) override;

protected:
    void OnTextChanged(int textHeight) override;

private:
    engine::Ref<engine::ScrollView> m_scrollRect;   // none for a text that always fits
};
}
