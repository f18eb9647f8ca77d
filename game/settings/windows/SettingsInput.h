#pragma once

#include "game/ui/framework/core/VNInput.h"

namespace KV
{
class CurrencyValue;

/// The player's name in a settings line, with the button that changes it for a price.
class SettingsInput final : public VNInput
{
public:
    void ChangeValue();

    void Fields(engine::FieldList& fields) override;
    /// Takes the name, the key of the button's caption, and perhaps a price.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void ShowCaption();

    engine::Ref<VNController> m_button;
    std::string m_key;
    engine::Ref<CurrencyValue> m_price;   // behind the caption; none when it is free
};
}
