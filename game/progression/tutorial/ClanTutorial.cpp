/*
 * Runs a short tutorial for each of the clan window's five tabs. Begin chooses the tab and shows
 * its first step, NextStep moves on after a completed or skipped step, and End reports the tab and
 * saves the profile. The current tab and step index are the only state, so starting another tab
 * abandons the one in progress.
 */
#include "game/progression/tutorial/ClanTutorial.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/progression/tutorial/TutorStep.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanTutorial)

void ClanTutorial::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    // The field names count from 1 and the tabs from 0, so "steps1" belongs to tab 0.
    fields("steps1", m_steps[0])("steps2", m_steps[1])("steps3", m_steps[2])("steps4", m_steps[3])(
        "steps5", m_steps[4]);
}

void ClanTutorial::StepStart()
{
    m_ui->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_profile.TheRef());
    // Tab 0 is begun here without waiting for a TabChanged message.
    Begin(0, false);
}

void ClanTutorial::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void ClanTutorial::Reaction(Message message, Params& parameters)
{
    if (message == Message::ClanAction)
    {
        const ClanAction action = PickByValue<ClanAction>(parameters);
        if (action == ClanAction::TabChanged || action == ClanAction::ForceTutorial)
            Begin(PickByValue<int>(parameters), action == ClanAction::ForceTutorial);
        return;
    }
    // Skipping moves on by one step here and doesn't end the tab. The window check ignores the
    // same messages when they are meant for another tutorial.
    const bool isSkip = message == Message::Button && PickByValue<ButtonKey>(parameters) == ButtonKey::SkipTutor;
    if ((isSkip || message == Message::TutorialStepComplete) && KELGUI::WindowExists(KELWindow::TutorialClans))
        NextStep();
}

void ClanTutorial::Begin(int tab, bool force)
{
    // The cast turns a negative tab into a huge number, so one comparison rejects both -1 and 5.
    // It must come first, as it guards the lookup behind it. A forced start ignores the completed
    // mark.
    if (size_t(tab) >= tabs || (!force && m_profile->ClanTutorialsCompleted().at(size_t(tab))))
        return;
    m_currentTab = size_t(tab);
    m_currentStepIndex = 0;
    // A tab without steps shows nothing, and SendTutorialLayout would index into an empty list.
    if (!m_steps[m_currentTab].empty())
        SendTutorialLayout();
}

void ClanTutorial::SendTutorialLayout()
{
    const TutorStep& step = m_steps[m_currentTab][m_currentStepIndex];
    m_logger->Log("Next step {0}", step.StepName);
    Event(Message::LayoutRequest, {KELWindow::TutorialClans, step.ElementID, step.Text, step.ClansPos});
}

void ClanTutorial::NextStep()
{
    if (++m_currentStepIndex < m_steps[m_currentTab].size())
        SendTutorialLayout();
    else
        End();
}

void ClanTutorial::End()
{
    m_logger->Verbose("End");
    Tell(*m_ui, Message::TutorialComplete);   // the profile would take it for the end of the hangar tutorial
    // Subscribers, the profile among them, are told which tab is done before the save is
    // requested.
    Event(Message::ClanTutorialComplete, {int(m_currentTab)});
    m_logger->Verbose("Save");
    m_profile->SaveToServer();
}
}
