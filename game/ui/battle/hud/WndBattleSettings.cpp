/*
 * Shows the remaining battle time by handing it, with the text label, to m_clock in each frame.
 * Timer and SetTimer work on the same label directly.
 */
#include "game/ui/battle/hud/WndBattleSettings.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IProfile.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleSettings)

void WndBattleSettings::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("timer", m_timer);
}

std::string WndBattleSettings::Timer() const { return m_timer->Content(); }
void WndBattleSettings::SetTimer(const std::string& text) { m_timer->SetContent(text); }

void WndBattleSettings::StepFrame()
{
    // While any condition fails, the label is left alone and keeps its last text.
    if (m_battleController && !View().IsClosing() && m_profile->BattleTutorialCompleted())
        m_clock.Show(*m_timer, m_battleController->TimeRemaining());
}
}
