#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A row of choices in a settings line. The entries run from right to left; a click reports the place from the left.
class SettingsPicker final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    /// Takes the number of entries, the selected one, and their labels. A label that begins with "~" is disabled.
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void AddEntry(int index, const std::string& label);

    int m_spacing = 0;
    engine::Ref<engine::Template> m_entry;
    std::vector<engine::Ref<KELController>> m_items;   // from the right
};
}
