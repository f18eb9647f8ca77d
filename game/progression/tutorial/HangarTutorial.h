#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/progression/tutorial/IHangarTutor.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/progression/tutorial/TutorStep.h"

namespace KV
{
class IAppsFlyerImpl;
class IDataHandler;
class IInput;
class ILogger;
class IProfile;
class ISceneManager;
class ISender;
class IUI;

/// Leads a new player through the hangar, one control after another. The steps up to lastOfFirstStage come after the
/// battle tutorial; those up to lastOfFinalStage once he can afford the car that they are about. The last step tells
/// him that each car is a life, after he has lost a battle with a single one.
class HangarTutorial final : public NodeSenderBase, public virtual IHangarTutor
{
public:
    /// With the first stage, or for a player who has completed it with the step about lives.
    void Begin() override;
    /// Both return nothing while no step is current.
    std::optional<size_t> CurrentStepIndex() const { return m_current; }
    std::optional<TutorStepType> CurrentStepType() const;

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    static constexpr size_t lastOfFirstStage = 5;
    static constexpr size_t lastOfFinalStage = 9;

    std::vector<engine::Ref<ISender>> Senders() const;
    const TutorStep& CurrentStep() const { return m_steps[*m_current]; }
    bool IsAboutLives() const { return m_current > lastOfFinalStage; }
    bool CanWait() const { return m_current > lastOfFirstStage; }
    void BeginAt(size_t index);
    void SendTutorialLayout(bool same);
    /// Returns whether there is a further step; else the tutorial has ended.
    bool NextStep();
    void End();
    void Skip();
    void Save();

    void OnResponse(const engine::Params& parameters);
    void OnStepComplete(int elementID);
    void OnWindowAppeared(KELWindow window);

    std::vector<TutorStep> m_steps;
    std::optional<size_t> m_current;
    bool m_completed = false;
    bool m_isFinalStagePutOff = false;   // until the next start of the game
    KELWindow m_prevWindow = KELWindow::None;   // the last that appeared
    bool m_nextIsSameWindow = false;   // the next step needn't wait for its window

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IUI> m_ui;
    engine::Injected<IInput> m_input;
    engine::Injected<IAppsFlyerImpl> m_attribution{engine::Optional};
    engine::Injected<ILogger> m_logger{"tutor"};
};
}
