#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Image;
class Text;
}

namespace KV
{
class PushButton;
class TDDBotDispatcher;

/// The sandbox's panels: the state of the connection, then one button that spawns the bots and later puts them back.
class UIController final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    void OnJoinedLobby();
    void OnJoinedRoom();
    void Spawn();
    void ReSpawn();

    engine::Ref<engine::SceneObject> m_connectionPanel;
    engine::Ref<engine::SceneObject> m_controlPanel;
    engine::Ref<PushButton> m_botSpawnButton;
    engine::Ref<engine::Text> m_buttonText;
    engine::Ref<engine::Text> m_infoText;
    engine::Ref<engine::Image> m_panelImage;
    std::string m_joinedRoomText = "Wait for joining the room";
    engine::Ref<TDDBotDispatcher> m_botDispatcher;
};
}
