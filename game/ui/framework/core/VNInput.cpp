#include "game/ui/framework/core/VNInput.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/controls/TextField.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VNInput)

void VNInput::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("input", m_field);
}

void VNInput::OnSetup(KELParams& param) { m_field->SetContent(param.String()); }

/// Without a gamepad the field is typed into directly and needs no focus frame.
void VNInput::Init()
{
    if (NIMBOManager::IsGamepad())
        return;
    m_field->SetInteractable(true);
    if (Ref<Graphic> frame = m_field->Target())
        frame->Here().SetActive(false);
    m_field->SetTarget(nullptr);
}

void VNInput::AddSelectable()
{
    VNController::AddSelectable();
    StepFrame();
}

/// The cross stops at the frame around the field, and not at the field itself.
void VNInput::StepFrame()
{
    if (NIMBOManager::IsGamepad() && !m_field->HasFocus())
        m_field->SetInteractable(false);
}

void VNInput::OnGamepadLeft()
{
    VNController::OnGamepadLeft();
    Init();
}

void VNInput::ActivateInput()
{
    KELDebug::Log(KELDebug::Source::Temp, View(), "ActivateInput");
    m_field->SetInteractable(true);
    m_field->Focus();
}

void VNInput::DeactivateInput()
{
    if (!m_field->Interactable())
        return;
    m_field->SetInteractable(false);
    JoyFocus();
}
}
