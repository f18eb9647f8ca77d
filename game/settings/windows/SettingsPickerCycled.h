#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The choice of the language in a settings line: a caption between a previous and a next button.
class SettingsPickerCycled final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    /// Takes the current index, the prefix of the captions' text keys, and optionally the list of their suffixes.
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void CheckButtons();
    void ShowCaption();

    engine::Ref<VNController> m_button1;   // previous
    engine::Ref<VNController> m_button2;   // next
    int m_current = 0;
    std::string m_key;
    std::vector<std::string> m_list;
};
}
