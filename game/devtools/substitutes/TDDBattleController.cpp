/*
 * Creates the shell pool with the component, from the injected effects and this battle itself.
 */
#include "game/devtools/substitutes/TDDBattleController.h"

#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/vehicles/ShellPoolManager.h"

using namespace engine;

namespace KV
{
void TDDBattleController::StepCreate() { m_shellPoolManager = New<KV::ShellPoolManager>(*m_effects, *this); }
}
