/*
 * Drives a sandbox car along its route: setup asks for the first point, and an event brings the
 * later ones.
 */
#include "game/bots/ai/CarBotAiTest.h"

#include "engine/rooms/SharedView.h"
#include "game/interfaces/bots/IBotRoutes.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
void CarBotAiTest::Setup()
{
    CarBotAI::Setup();
    int viewId = SharedView()->Id();
    m_routes->SetBotTransform(viewId, m_unit->Transform());
    MoveTo(m_routes->GetNextPosition(viewId), false);
    m_routes->DynamicDestinationChangedEvent().Add(Bind<&CarBotAiTest::OnDestinationChanged>(this));
}

void CarBotAiTest::Update()
{
    if (CanUpdate())
        TakeMoverAxes(false);
}

void CarBotAiTest::OnDestinationChanged(int viewId, Vec3 point)
{
    // The event carries a view id, so a car ignores the destinations meant for others.
    if (!IsDestroyed() && viewId == SharedView()->Id())
        MoveTo(point, false);
}
}
