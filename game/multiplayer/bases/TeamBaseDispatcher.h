#pragma once

#include "game/core/bus/RtmSenderBase.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/multiplayer/bases/CaptureAlarm.h"

namespace engine
{
class SharedView;
}

namespace KV
{
class IBaseIndicator;
class IBattleController;
class IGameController;
class IGameData;
class ILogger;
class IMainData;
class IUI;
}

namespace KV::NET
{
/// Decides how far each base is captured. The master counts every frame and tells all clients ten times a second; each
/// client keeps the last counters, so a new master goes on from them. The first capture ends capturing on all bases.
class TeamBaseDispatcher final : public RtmSenderBase, public virtual IBaseDispatcher
{
public:
    float BaseRadius() const override { return m_baseRadius; }
    int CaptureTime() const override { return m_captureTime; }
    bool IsCaptureDone() const override { return m_isCaptureDone; }
    void AddCapturer(IUnitBehaviour& unit) override;
    void RemoveCapturer(IUnitBehaviour& unit) override;
    void TutorialPreparation() override;
    void SendToInterfaceTutorial() override;
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    struct BaseCapturingInfo
    {
        float capturing = 0;   // positive is clockwise; the base falls when its size exceeds the capture time
        float sent = 0;
        int positivePushers = 0;   // in the present frame
        int negativePushers = 0;

        bool IsActiveCapturing() const { return positivePushers + negativePushers > 0; }
    };

    engine::Routine CapturingRoutine();
    std::optional<int> ComputeCapture();
    void FinishCapture(int team);
    engine::Routine SendingRoutine();

    void ReceiveCapturing(int baseId, float capturing, bool isActive);
    void ReceiveCaptured(int team, int buffId);
    void SendToInterface();
    float ProgressOf(const BaseCapturingInfo& info) const;
    int MyTeam() const;
    void StopAlarms();

    float m_baseRadius = 20;
    float m_passiveResetSpeed = 5;   // counter units a second
    int m_captureTime = 360;
    CaptureAlarm m_enemyAlarm;   // the enemy takes the own base
    CaptureAlarm m_myTeamAlarm;

    engine::Ref<engine::SharedView> m_view;
    std::vector<engine::Ref<IBaseIndicator>> m_bases;
    engine::OrderedMap<int, BaseCapturingInfo> m_capturingInfo;   // by base id, which is the base's team
    std::vector<engine::Ref<IUnitBehaviour>> m_capturers;
    bool m_isCaptureDone = false;
    bool m_isTutorial = false;
    bool m_isOpen = true;   // pushing an arm counts

    engine::Injected<IGameController> m_gameController;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<ISounds> m_sounds;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IUI> m_ui;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
