#include "game/clans/windows/dialogs/ClanContribution.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/controls/Slider.h"
#include "engine/widgets/controls/TextField.h"
#include "game/clans/windows/ClanViews.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

#include <charconv>

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanContribution)

enum class ClanContribution::Button
{
    LessGold = 0,
    MoreGold = 1,
    LessSilver = 2,
    MoreSilver = 3,
    Confirm = 21,
};

void ClanContribution::Entry::Fields(FieldList& fields)
{
    fields("currency", currency)("money", money)("input", input)("field", field);
    fields("slider", slider)("sliderController", sliderController);
}

void ClanContribution::Fields(FieldList& fields)
{
    ClanDialog::Fields(fields);
    fields("button1", m_button1)("gold", m_gold)("silver", m_silver);
    fields.Operation("Slider1Change", this, &ClanContribution::Slider1Change);
    fields.Operation("Slider2Change", this, &ClanContribution::Slider2Change);
    fields.Operation("OnInputValueChanged1", this, &ClanContribution::OnInputValueChanged1);
    fields.Operation("OnInputValueChanged2", this, &ClanContribution::OnInputValueChanged2);
}

void ClanContribution::Init()
{
    UpdateUI();
    EnableUpdate(true);
}

void ClanContribution::OnViewActivate() { UpdateUI(); }

void ClanContribution::UpdateUI()
{
    for (Entry* entry : {&m_gold, &m_silver})
    {
        const int balance = Balance(*entry);
        entry->money->View().SetWidget("Value", ClanViews::Grouped(balance));
        entry->input->View().SetWidget("Value", ClanViews::Grouped(balance));
        entry->slider->SetMaximum(float(balance));
    }
}

void ClanContribution::UpdateButton()
{
    ClanViews::SetOpen(m_button1->View(), m_gold.slider->Value() > 0 || m_silver.slider->Value() > 0);
}

int ClanContribution::Balance(const Entry& entry) const
{
    return int(std::clamp<int64_t>(m_profile->Balance().Item(entry.currency).AmountWhole(), 0, INT_MAX));
}

int ClanContribution::Chosen(const Entry& entry) const
{
    return std::clamp(Cut(entry.slider->Value()), 0, Balance(entry));
}

void ClanContribution::OnSliderChange(Entry& entry)
{
    const std::string amount = std::to_string(Chosen(entry));
    entry.field->SetContent(amount);
    entry.input->View().SetWidget("Double", amount);
    NIMBOTools::PlaySound(entry.sliderController->Sound());
    UpdateButton();
}

void ClanContribution::OnTextChange(Entry& entry)
{
    const std::string text = entry.field->Content();
    int parsed = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    if (error != std::errc() || end != text.data() + text.size())
        return;
    const int amount = std::clamp(parsed, 0, Balance(entry));
    if (&entry == &m_silver)
    {
        KELDebug::Log(KELDebug::Source::Temp, "parsed {0}", parsed);
        KELDebug::Log(KELDebug::Source::Temp, "clamped {0}", amount);
    }
    entry.input->View().SetWidget("Double", ClanViews::Grouped(amount));
    entry.field->SetContent(std::to_string(amount));
    entry.slider->SetValue(float(amount));
}

void ClanContribution::OnChildClick(const KELViewEventArgs& e)
{
    auto move = [](Entry& entry, float step) { entry.slider->SetValue(entry.slider->Value() + step); };
    if (e.Item() != KELItem::Button)
        return;
    switch (e.IndexAs<Button>())
    {
    case Button::LessGold:
        return move(m_gold, -1);
    case Button::MoreGold:
        return move(m_gold, 1);
    case Button::LessSilver:
        return move(m_silver, -1);
    case Button::MoreSilver:
        return move(m_silver, 1);
    case Button::Confirm:
        return Contribute();
    }
}

void ClanContribution::Contribute()
{
    std::vector<Ref<CurrencyValue>> gifts;
    for (Entry* entry : {&m_gold, &m_silver})
    {
        if (entry->slider->Value() <= 0)
            continue;
        gifts.push_back(New<CurrencyValue>(entry->currency, Chosen(*entry)));
        KELDebug::Log(KELDebug::Source::Temp, "{0}", gifts.back()->ToString());
        entry->slider->SetValue(0);
    }
    KELGUI::Event(KELEvent::ClanAction, {ClanAction::Contribute, gifts});
}

/// An entry is drawn as a text field only while it has the keyboard focus.
void ClanContribution::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Micro100)
        return;
    for (Entry* entry : {&m_gold, &m_silver})
    {
        const float focus = entry->field->HasFocus() ? 1 : 0;
        KELView& input = entry->input->View();
        input.GetWidget("Main")->SetAlpha(focus);
        input.GetWidget("Frame")->SetAlpha(focus);
        input.GetWidget("Line")->SetAlpha(1 - focus);
    }
}
}
