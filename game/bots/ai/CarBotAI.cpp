#include "game/bots/ai/CarBotAI.h"

#include "game/bots/ai/BotBehaviour.h"
#include "game/bots/movement/InputAxes.h"
#include "game/interfaces/bots/navigation/IBotMover.h"

namespace KV
{
void CarBotAI::Update()
{
    if (m_botDisabled || !CanUpdate())
        return;
    // At a base a point counts only when the car is really there, not when it has driven past.
    BotStateType state = m_currentBehaviour->State()->StateType();
    TakeMoverAxes(state == BotStateType::Assaulting || state == BotStateType::Defending);
    m_currentBehaviour->Update();
}

void CarBotAI::TakeMoverAxes(bool ignoreProjectionsComparation)
{
    Navigation::InputAxes axes =
        MoverDrivesUnit() ? m_botMover->GetAxes(ignoreProjectionsComparation) : Navigation::InputAxes();
    m_botXAxisControl = axes.AxisX;
    m_botYAxisControl = axes.AxisY;
}

void CarBotAI::Fire()
{
    m_botFireButtonPressed = true;
    PullTrigger(true);
}
}
