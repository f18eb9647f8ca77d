/*
 * Shows the card of the inviting clan and sends the player's answer. OnSetup stores the
 * notification's id, the clan and whether postponing is allowed; Init draws from these. A button's
 * index selects the answer, which goes out with the id before the window hides.
 */
#include "game/clans/windows/WndInvitation.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/clans/windows/ClanViews.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndInvitation)

void WndInvitation::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("main", m_main)("postponeButton", m_postponeButton);
}

void WndInvitation::OnSetup(KELParams& param)
{
    m_id = param.String();
    m_content = param.Get<IUIClan>();
    // Postponing is allowed for exactly 1; any other number switches the button off.
    m_postponeAvailable = param.Int() == 1;
}

void WndInvitation::Init()
{
    constexpr Vec4 faint{0.1f, 0.1f, 0.1f, 0.1f};
    KELView& postpone = m_postponeButton->View();
    if (!m_postponeAvailable)
    {
        postpone.SetEnabled(false);
        // Set before Open() is called below, so that the disabled button opens with the faint
        // value.
        postpone.SetAnimationValue(KELAnimationEvent::Open, 0, faint);
    }
    postpone.Open();
    // Without a clan the card stays unfilled, but the buttons still answer, as they need only the
    // id.
    if (!m_content)
        return;
    ClanViews::ShowCard(m_main->View(), *m_content);
}

void WndInvitation::OnChildClick(const KELViewEventArgs& e)
{
    constexpr PlayerActionRequest answers[] = {// by the index of the button
        PlayerActionRequest::AcceptClan, PlayerActionRequest::PostponeClan, PlayerActionRequest::RefuseClan};
    if (e.Item() != KELItem::Button)
        return;
    // A negative index becomes a huge one, so like 3 or more it falls outside the table and sends
    // None. The window hides in that case too.
    const size_t index = size_t(e.Index());
    KELGUI::Event(
        KELEvent::PlayerRequest, {m_id, index < std::size(answers) ? answers[index] : PlayerActionRequest::None});
    KELGUI::Hide({KELWindow::Invitation});
}
}
