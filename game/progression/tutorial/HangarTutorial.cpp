/*
 * Leads the player through the hangar step by step, in stages that end at fixed indexes. A start
 * message sets the current step, and clicks, server answers and opened windows then move it on or
 * show it. NextStep only moves the index, so the caller must send the layout, at once or when the
 * right window appears. An empty current step means that nothing is running. End closes the
 * tutorial for good, while Skip may only put the final stage off.
 */
#include "game/progression/tutorial/HangarTutorial.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/progression/tutorial/TutorStep.h"
#include "game/progression/tutorial/TutorStepType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarTutorial)

namespace
{
// For these steps a click isn't enough: OnStepComplete ignores them, and only a successful answer
// in OnResponse moves on.
bool EndsOnlyWithAnswer(TutorStepType type)
{
    return type == TutorStepType::BuyShell || type == TutorStepType::BuyCamouflage;
}

// Steps that a successful answer can finish. A module upgrade or equipment purchase may also be
// finished by the click, whichever comes first.
bool IsPurchase(TutorStepType type)
{
    return EndsOnlyWithAnswer(type) || type == TutorStepType::ModuleUpgrade || type == TutorStepType::BuyEquipment;
}
}

void HangarTutorial::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("steps", m_steps);
}

std::vector<Ref<ISender>> HangarTutorial::Senders() const
{
    return {m_dataHandler.TheRef(), m_ui.TheRef(), m_profile.TheRef()};
}

void HangarTutorial::StepStart()
{
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_profile.TheRef());
}

void HangarTutorial::StepDestroy()
{
    // Injected senders may already be gone when this runs, so each is checked before use.
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

void HangarTutorial::Reaction(Message message, Params& parameters)
{
    if (m_completed)
        return;
    switch (message)
    {
    case Message::Button:   // the other coaches send the same key
        if (PickByValue<ButtonKey>(parameters) == ButtonKey::SkipTutor && !m_sceneManager->InBattle() &&
            KELGUI::WindowExists(KELWindow::Tutorial))
            Skip();
        return;
    case Message::DataResponse:
        return OnResponse(parameters);
    case Message::TutorialStepComplete:
        return OnStepComplete(PickByValue<int>(parameters));
    case Message::WindowAppeared:
        return OnWindowAppeared(PickByValue<KELWindow>(parameters));
    case Message::TutorialRequest:
        // A request during a running tutorial must not send it back to its start.
        if (!m_current)
            Begin();
        return;
    case Message::FinalStageHangarTutor:
        // Once the player has put the final stage off, this object doesn't offer it again.
        if (!m_isFinalStagePutOff)
            BeginAt(lastOfFirstStage + 1);
        return;
    default:
        return;
    }
}

void HangarTutorial::OnResponse(const Params& parameters)
{
    const DataKey key = PickByValue<DataKey>(parameters);
    // These answers can arrive during a purchase step without belonging to it, so they must not
    // finish it.
    const bool isBackground =
        key == DataKey::SelectUnit || key == DataKey::GetChatMessages || key == DataKey::GetClanChatMessages;
    // NextStep stands last because it changes the state: it may run only after the other checks
    // have passed. When it returns false the tutorial has ended and there is no step to show.
    if (!m_current || !PickByValue<bool>(parameters) || isBackground || !IsPurchase(CurrentStep().StepType) ||
        !NextStep())
        return;
    m_logger->Log("Tutorial DataResponse next step: {0}, {1}", CurrentStep().ElementID, CurrentStep().StepName);
    SendTutorialLayout(false);
}

/// A click is reported a moment later, for element 6 twice: by then its step may be over.
void HangarTutorial::OnStepComplete(int elementID)
{
    if (!m_current || elementID != CurrentStep().ElementID || EndsOnlyWithAnswer(CurrentStep().StepType) || !NextStep())
        return;
    const TutorStep& next = CurrentStep();
    // If the next step's window is the one that appeared last, no new WindowAppeared may come for
    // it, so its layout has to be sent from here.
    const bool isPrevWindow = next.WaitForWindow(*m_input) == m_prevWindow;
    KELDebug::Log(KELDebug::Source::Temp, "{0} {1}", m_nextIsSameWindow, isPrevWindow);
    const bool isWindowOpen = m_nextIsSameWindow || isPrevWindow;
    if (isWindowOpen)
        m_logger->Log("Tutorial prevWindow next step: {0}, {1}", next.ElementID, next.StepName);
    // Otherwise nothing is shown yet, and OnWindowAppeared sends the layout when the awaited
    // window opens.
    if (isWindowOpen || next.StepType == TutorStepType::MyStep)
        SendTutorialLayout(false);
}

void HangarTutorial::OnWindowAppeared(KELWindow window)
{
    // Recorded even while no tutorial runs, so that a later step can tell which window came last.
    m_prevWindow = window;
    // The argument says whether another step follows: with 10 steps it is true at index 8 and
    // false at index 9.
    if (m_current && window == CurrentStep().WaitForWindow(*m_input))
        SendTutorialLayout(*m_current + 1 < m_steps.size());
}

// A player who has finished the hangar tutorial starts behind the final stage. If no steps are
// configured there, BeginAt does nothing.
void HangarTutorial::Begin() { BeginAt(m_profile->HangarTutorialCompleted() ? lastOfFinalStage + 1 : 0); }

std::optional<TutorStepType> HangarTutorial::CurrentStepType() const
{
    return m_current ? std::optional(CurrentStep().StepType) : std::nullopt;
}

void HangarTutorial::BeginAt(size_t index)
{
    if (index >= m_steps.size())
        return;
    m_current = index;
    m_logger->Log("Begin tutor. {0}", CurrentStep().StepName);
    SendTutorialLayout(false);
}

// Needs a current step. The argument isn't sent with the layout; it is kept for OnStepComplete,
// which then shows the following step without waiting for a window.
void HangarTutorial::SendTutorialLayout(bool same)
{
    const TutorStep& step = CurrentStep();
    const char* marker = CanWait() ? "Start" : "";
    Event(Message::LayoutRequest,
        {KELWindow::Tutorial, step.ElementID, step.Text, marker, step.ArrowSide, step.StartDelay});
    m_nextIsSameWindow = same;
    KELDebug::Log(KELDebug::Source::Temp, "SendTutorialLayout {0}", same);
}

// Needs a current step, as it dereferences the index unchecked. Returns false when it has ended
// the tutorial instead of moving on.
bool HangarTutorial::NextStep()
{
    m_logger->Verbose("Next step");
    // Besides the end of the list, the last step of either stage stops here, so the next stage
    // doesn't follow by itself.
    if (*m_current + 1 >= m_steps.size() || m_current == lastOfFirstStage || m_current == lastOfFinalStage)
    {
        End();
        return false;
    }
    ++*m_current;
    m_logger->Log("Next step {0}", CurrentStep().StepName);
    Save();
    return true;
}

/// In the final stage the player may want to save up for something else, so it comes again another day.
void HangarTutorial::Skip()
{
    if (!CanWait() || IsAboutLives())
        return End();
    // Unlike End, this leaves the object alive and not completed. Clearing the step makes late
    // clicks and answers harmless, and the message still tells listeners that the tutorial is over
    // for now.
    m_isFinalStagePutOff = true;
    m_current.reset();
    Event(Message::TutorialComplete);
}

void HangarTutorial::End()
{
    m_logger->Verbose("End");
    // Set first, so that Reaction ignores whatever messages the calls below may cause.
    m_completed = true;
    if (IsAboutLives())
    {
        m_profile->AccomplishedTutorials().push_back(lives);
        // Saved here because Save returns early when the hangar tutorial is already marked as
        // completed.
        m_profile->SaveToServer();
    }
    Save();
    Event(Message::TutorialComplete);
    Destroy(Here());
}

/// The tutorial counts as completed from its first step on, so it never comes twice.
void HangarTutorial::Save()
{
    // NextStep calls this at each step, and this check keeps the tracking and the save to the
    // first time.
    if (m_profile->HangarTutorialCompleted())
        return;
    if (m_attribution)
        m_attribution->TrackHangarTutorComplere(m_profile->ID());
    // The mark must be set before SaveToServer, or the save would go out without it.
    m_profile->SetHangarTutorialCompleted(true);
    m_logger->Verbose("Save");
    m_profile->SaveToServer();
}
}
