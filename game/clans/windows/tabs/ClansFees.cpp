/*
 * Shows the clan's common fee and the local player's own fee, lists what the members give, and
 * lets a fee be changed in a panel with a slider. UpdateUI fills the card and the rows but leaves
 * the panel alone while it is enabled. The change buttons run SetupFeePanel, which sets the
 * slider's range and records in m_commonFee which fee is meant; OnSliderChange and the confirm
 * button rely on that flag later. Less and More act on press and hold, not on click. A confirmed
 * value goes out as a ClanAction event and is not written to the clan here.
 */
#include "game/clans/windows/tabs/ClansFees.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/controls/Slider.h"
#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/dialogs/ClanDialog.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/TimeFormat.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClansFees)

enum class ClansFees::Button
{
    ChangeCommon = 11,
    ChangePersonal = 12,
    Confirm = 21,
    Cancel = 22,
    Less = 31,
    More = 32,
};

void ClansFees::Fields(FieldList& fields)
{
    ClansPage::Fields(fields);
    fields("panelLeft", m_panelLeft)("buttonCommonFee", m_buttonCommonFee)("content", m_content)("grid", m_grid);
    fields("change", m_change)("changeButton1", m_changeButton1)("slider", m_slider);
    fields.Operation("OnSliderChange", this, &ClansFees::OnSliderChange);
}

void ClansFees::Init()
{
    ClanViews::FitCells(*m_grid, *m_content);
    UpdateUI();
}

// Falls back to the common fee when the clan doesn't list the player, so callers needn't check
// Me() themselves.
int ClansFees::Fee(bool common) const { return common || !Me() ? m_clan->CommonFee() : Me()->Fee(); }

void ClansFees::UpdateUI()
{
    constexpr float aboveButton = -70;
    KELView& panel = m_panelLeft->View();
    panel.SetWidget("Title1", KELGUI::Localize("UI_Clans_Fees_Common") + " " + ClanViews::Percent(Fee(true)));
    panel.SetWidget("Title2", KELGUI::Localize("UI_Clans_Fees_Personal") + " " + ClanViews::Percent(Fee(false)));
    if (const int left = m_clan->CommonFeeBegins(); left > 0)
        panel.SetWidget("About1",
            KELGUI::Localize("UI_Clans_CommonFeeBegins", KELTools::GetTimeString(left, TimeFormat::Short(1))));
    else
        panel.SetWidget("About1", "UI_Clans_CommonFeeAbout");
    SetupMembersPanel();
    // Setting it up again would put the slider back to the present fee, and the false would turn a
    // panel opened for the common fee into one for the personal fee.
    if (!m_change->View().IsEnabled())   // else the player is moving its slider
        SetupFeePanel(false);
    ClanViews::SetOpen(m_buttonCommonFee->View(), IsCommander());
    if (IsCommander())
        panel.GetWidget("Title1")->SetPosY(aboveButton);
}

void ClansFees::SetupMembersPanel()
{
    constexpr Vec2 noPrizeColumn{0, 60};
    // Rows and members are matched by index: OnItem looks up a clicked row's member in this list,
    // so both must be renewed together.
    m_clanMembers = m_clan->Fees();
    ClanViews::Resize(m_items, *m_content, KELItem::ClanMemberRating, m_clanMembers.size(),
        [&](KELView& row) { row.SetWidget("PrizeBgr", noPrizeColumn); });
    for (size_t i = 0; i < m_clanMembers.size(); ++i)
        ClanViews::ShowMember(m_items[i]->View(), *m_clanMembers[i], i, ClanViews::Percent(m_clanMembers[i]->Fee()));
}

void ClansFees::SetupFeePanel(bool common)
{
    constexpr int highestCommon = 60, highestPersonal = 90;
    // A personal fee can't be set below the common one: with a common fee of 20 the slider runs
    // from 20 to 90, while for the common fee itself it runs from 0 to 60.
    const int lowest = common ? 0 : m_clan->CommonFee(), highest = common ? highestCommon : highestPersonal;
    m_commonFee = common;
    m_slider->SetMinimum(float(lowest));
    m_slider->SetMaximum(float(highest));
    m_slider->SetValue(float(Fee(common)));

    KELView& panel = m_change->View();
    panel.SetWidget("Value1", ClanViews::Percent(lowest));
    panel.SetWidget("Value2", ClanViews::Percent(highest));
    // Value3 keeps showing the present fee for comparison, while Value4 follows the slider in
    // OnSliderChange.
    panel.SetWidget("Value3", ClanViews::Percent(Fee(common)));
    panel.SetWidget("Value4", ClanViews::Percent(Fee(common)));
    panel.SetWidget("Title", common ? "UI_Clans_ChangeFeeTitle_Common" : "UI_Clans_ChangeFeeTitle_Personal");
}

void ClansFees::OnSliderChange()
{
    // SetupFeePanel moves the slider before the panel is shown, and those moves must not count as
    // a choice of the player.
    if (!m_change->View().IsEnabled())
        return;
    const int chosen = Cut(m_slider->Value());
    m_change->View().SetWidget("Value4", ClanViews::Percent(chosen));
    // With a fee of 20, moving to 25 opens the button and moving back to 20 closes it again.
    ClanViews::SetOpen(m_changeButton1->View(), chosen != Fee(m_commonFee));
}

/// The next time, confirming is offered only once the slider has moved.
void ClansFees::HideFeePanel()
{
    ClanViews::SetOpen(m_changeButton1->View(), false);
    m_change->Hide();
}

void ClansFees::OnItem(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::ClanMemberRating)
        PopupPlayer(*m_clanMembers.at(size_t(e.Index())));
}

void ClansFees::OnButton(const KELViewEventArgs& e)
{
    switch (const Button button = e.IndexAs<Button>())
    {
    case Button::ChangeCommon:
    case Button::ChangePersonal:
        SetupFeePanel(button == Button::ChangeCommon);
        return m_change->Show();
    case Button::Confirm:
        KELGUI::Event(
            KELEvent::ClanAction, {m_commonFee ? ClanAction::CommonFee : ClanAction::PersonalFee, m_slider->Value()});
        return HideFeePanel();
    case Button::Cancel:
        return HideFeePanel();
    case Button::Less:   // they act when they are pressed
    case Button::More:
        return;
    }
}

void ClansFees::OnChildMouseDown(const KELViewEventArgs& e) { MoveSlider(e, 1); }

// A press moves the slider by 1, a hold by the increment of the sender's hold mode.
void ClansFees::OnChildMouseHold(const KELViewEventArgs& e) { MoveSlider(e, e.Sender().HoldMode().increment); }

void ClansFees::MoveSlider(const KELViewEventArgs& e, int step)
{
    const Button button = e.IndexAs<Button>();
    // The index alone isn't enough, since rows use theirs for their place in the list: row 31
    // would read as Less.
    if (e.Item() == KELItem::Button && (button == Button::Less || button == Button::More))
        m_slider->SetValue(m_slider->Value() + float(button == Button::More ? step : -step));
}
}
