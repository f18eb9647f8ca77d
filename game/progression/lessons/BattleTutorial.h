#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/progression/tutorial/BattleLessons.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/progression/lessons/DirectionArrow.h"
#include "game/progression/lessons/Lessons.h"
#include "game/progression/lessons/OwnConsumables.h"
#include "game/progression/tutorial/TutorStep.h"

namespace engine
{
class RoomClient;
class SceneObject;
class Services;
class Template;
}

namespace KV
{
class EventInfo;
class IAppsFlyerImpl;
class IBaseDispatcher;
class IBattleController;
class IBattleStatistics;
class IBuffDispatcher;
class IIndicator;
class IInput;
class IMainData;
class IProfile;
class ISender;
class ISpawnPoints;
class ITeamManager;
class ITutorialTarget;
class IUI;
class IUnitBehaviour;

/// Multipliers for the settings of a tutorial bot.
struct TutorBotRatios
{
    int ID = -1;
    Settings Ratios;

    void Fields(engine::FieldList& fields);
};

/// Scripts a new player's first battle, which runs offline. It walks the steps that the map lists; each shows the
/// coach's text, frees some controls and waits until the player has learnt its lesson (see Lessons.h).
class BattleTutorial : public NodeSenderBase, public virtual IBattleTutorial
{
public:
    bool IsCompleted() const override;
    BattleLessons CurrentBattleLesson() const override { return m_currentBattleLesson; }
    void SetCurrentBattleLesson(BattleLessons lesson) override { m_currentBattleLesson = lesson; }
    const std::vector<int>& ConsumableIds() const override { return m_consumableIds; }
    const std::vector<engine::Vec3>& BotPoints() const override;
    void Skip(bool passToController) override { Complete(passToController); }
    void AddCheckPoint(engine::Ref<ICheckPoint> checkPoint) override;
    void AddTutorialTarget(engine::Ref<ITutorialTarget> target) override;

    const TutorStep* CurrentStep() const;   // none before the first and after the last
    bool TaskWaiter() const { return m_lessonRoutine.IsRunning(); }   // a lesson waits for the player
    const std::map<int, engine::Ref<ITutorialTarget>>& TutorialTargets() const { return m_tutorialTargets; }
    virtual VoiceEventKey KeyVoiceReminder() const { return VoiceEventKey::ChatCommandBattle; }

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    std::vector<engine::Ref<ISender>> Senders() const;
    IUnitBehaviour& Player() const;
    engine::SceneObject& FirstSpawnPoint() const;

    // The steps
    void NextStep();
    engine::Routine RunStep();
    void StartStep(const TutorStep& step);
    void ApplyStepActions(const TutorStep& step);
    void MoveToStart();
    void SkipTooltip();
    void Complete(bool layoutRequest);
    void LeaveRoom();

    // What a step teaches
    void StartBesideStep(const TutorStep& step);   // bots, and displays that outlive it
    engine::Routine LessonOf(const TutorStep& step);   // none: the step ends by itself
    engine::Ref<TutorialBot> SendBot(int ratiosID, bool isFrozen);

    // What it shows and allows
    void SendTask(const TutorStep& step);
    void ShowWindows(const TutorStep& step);
    void AllowControls(const std::vector<Axis>& axes, const std::vector<ButtonKey>& buttons, bool allow);
    void MarkOnMinimap(const engine::Ref<IIndicator>& indicator);   // none: removes the mark

    // Battle events
    void OnMainTankAppeared(EventId id, const EventInfo& info);
    void OnUnitTakesDamage(EventId id, const EventInfo& info);
    void OnBattleEnd(EventId id, const EventInfo& info);
    void OnBaseCaptured();

    // From the map
    std::vector<TutorStep> m_steps;
    std::vector<ButtonKey> m_denyButtons;   // locked until a step allows them
    std::vector<Axis> m_denyAxises;
    std::vector<int> m_consumableIds;
    Settings m_ratiosForMe;
    std::vector<TutorBotRatios> m_botRatios;
    engine::Ref<engine::Template> m_arrowTemplate;
    engine::Ref<engine::SceneObject> m_customAllySpawnPoint;
    BattleLessons m_currentBattleLesson = BattleLessons::Greetings;

    std::map<int, engine::Ref<ITutorialTarget>> m_tutorialTargets;
    CheckPoints m_checkPoints;   // by id
    OwnConsumables m_ownConsumables;

    int m_currentStepIndex = -1;
    int m_actedStepIndex = -1;   // the last step whose actions have been applied
    KELWindow m_waitForWindow = KELWindow::None;   // its appearance sends the task
    engine::Ref<IIndicator> m_currentMapIndicator;
    engine::Run m_stepRoutine;
    engine::Run m_lessonRoutine;

    // These outlive their step. Nobody asks for the ally, but he joins only while he is held.
    engine::Ref<DirectionArrow> m_arrow = engine::New<DirectionArrow>();
    engine::Ref<TutorialBot> m_ally;
    engine::Ref<TutorialBot> m_enemy;

    engine::Injected<engine::Services> m_container;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IInput> m_input;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<ISpawnPoints> m_spawnPoints;
    engine::Injected<ITeamManager> m_teamManager;
    engine::Injected<IBaseDispatcher> m_baseDispatcher;
    engine::Injected<IAppsFlyerImpl> m_attribution{engine::Optional};
};

/// The editions of the game differ only in the steps that their maps list.
class BattleTutorialCars final : public BattleTutorial
{
};

class BattleTutorialTavro final : public BattleTutorial
{
};
}
