#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/progression/tutorial/IHangarTutor.h"
#include "game/progression/tutorial/TutorStep.h"

namespace KV
{
class ILogger;
class IProfile;
class IUI;

/// Explains each tab of the clan window at its first visit, and again when the player asks.
class ClanTutorial final : public NodeSenderBase, public virtual IHangarTutor
{
public:
    void Begin() override {}   // each tab begins by itself
    void Begin(int tab, bool force);

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    static constexpr size_t tabs = 5;

    void SendTutorialLayout();
    void NextStep();
    void End();

    std::array<std::vector<TutorStep>, tabs> m_steps;
    size_t m_currentTab = 0;
    size_t m_currentStepIndex = 0;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"tutor"};
};
}
