#pragma once

#include "engine/input/Key.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELWindow.h"
#include "server/GameServer.h"
#include "tests/EngineTest.h"

namespace KV
{
class KELView;
}

/// The whole game without a screen, with its own content, against a game server in the same process. The player's data
/// last from one start to the next.
class RoadTest : public EngineTest
{
protected:
    RoadTest();
    void TearDown() override;

    void StartServer();
    void StopServer() { m_server.reset(); }
    void StartGame();
    /// Up to the prompt, then a key, then the hangar.
    void EnterHangar();

    /// False when it isn't there within so many seconds of the game's time.
    bool RunUntil(const std::function<bool()>& reached, double seconds = 30);
    bool RunUntilOpen(KV::KELWindow window);
    KV::KELView& View(KV::KELWindow window, const std::string& path = "");
    void Click(const KV::KELView& view);
    void Press(engine::Key key);

private:
    server::ServerOptions m_options;
    std::unique_ptr<server::GameServer> m_server;
};
