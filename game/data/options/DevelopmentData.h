#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IDevelopmentData.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IServerList;
class IUI;

/// Provides the build information, measures the frame rate and shows both in the debug overlay.
class DevelopmentData final : public NodeSenderBase, public virtual IDevelopmentData
{
public:
    std::string Version() const override { return m_currentVersion; }
    std::string FullVersionInfo() const override;   // "3.07.11523(ANDROID)"
    std::string Platform() const override { return "android"; }
    std::string Market() const override { return "google"; }
    std::string PhotonVersion() const override;
    bool DebugOn() const override { return m_debug; }
    float FPS() const { return m_currentFPS; }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override { ++m_frameCountSecond; }
    void StepDestroy() override;

private:
    engine::Routine MeasureFrameRate();
    void ShowVersion() const;

    std::string m_currentVersion = "3.07";
    std::string m_commit = "11523";
    std::string m_dateTime = "03/09/2017 11:35";
    float m_fpsUpdate = 1;   // seconds
    bool m_debug = true;   // shows frame rate, ping and device facts in the overlay
    int m_frameCountSecond = 0;   // since the last measurement
    float m_currentFPS = 60;
    double m_lastTimer = 0;   // game time of the last measurement

    engine::Injected<IServerList> m_serverList;
    engine::Injected<IUI> m_ui;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
