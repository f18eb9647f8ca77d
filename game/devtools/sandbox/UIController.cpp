/*
 * Moves the sandbox's panels along with the connection, driven by events rather than by frames.
 * StepStart subscribes to the two static events of TDDBattleConnectManager; the room event then
 * brings up the control panel and arms the spawn button. The first press spawns the bots and
 * rewires the button, so that later presses reset them.
 */
#include "game/devtools/sandbox/UIController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "game/devtools/aids/PushButton.h"
#include "game/devtools/sandbox/TDDBotDispatcher.h"
#include "game/devtools/substitutes/TDDBattleConnectManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(UIController)

void UIController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_connectionPanel", m_connectionPanel)("_controlPanel", m_controlPanel)("_botSpawnButton", m_botSpawnButton);
    fields("_buttonText", m_buttonText)("_infoText", m_infoText)("_panelImageComponent", m_panelImage);
    fields("_joinedRoomText", m_joinedRoomText)("_botDispatcher", m_botDispatcher);
}

void UIController::StepStart()
{
    TDDBattleConnectManager::JoinedLobbyEvent->Add(Bind<&UIController::OnJoinedLobby>(this));
    TDDBattleConnectManager::JoinedRoomEvent->Add(Bind<&UIController::OnJoinedRoom>(this));
}

void UIController::OnJoinedLobby()
{
    m_infoText->SetContent(m_joinedRoomText);
    m_panelImage->SetTint(Colour::Green);
}

void UIController::OnJoinedRoom()
{
    m_connectionPanel->SetActive(false);
    m_controlPanel->SetActive(true);
    // Spawn is subscribed only here, so a press does nothing in this class before the room is
    // entered.
    m_botSpawnButton->Clicked.Add(Bind<&UIController::Spawn>(this));
}

void UIController::Spawn()
{
    m_botDispatcher->SpawnAllPresets();
    m_buttonText->SetContent("Respawn");
    // Without the removal, a second press would spawn the presets again besides resetting them.
    m_botSpawnButton->Clicked.Remove(Bind<&UIController::Spawn>(this));
    m_botSpawnButton->Clicked.Add(Bind<&UIController::ReSpawn>(this));
}

void UIController::ReSpawn() { m_botDispatcher->ResetPresets(); }
}
