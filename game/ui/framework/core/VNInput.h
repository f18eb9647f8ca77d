#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class TextField;
}

namespace KV
{
/// A text field. With a gamepad, typing starts only after the field has been confirmed.
class VNInput : public VNController
{
public:
    engine::TextField& Input() const { return *m_field; }
    void ActivateInput();
    void DeactivateInput();

    void OnSetup(KELParams& param) override;
    void Init() override;
    void AddSelectable() override;
    void OnGamepadLeft() override;
    void StepFrame() override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::TextField> m_field;
};
}
