/*
 * Lets the player choose sums of gold and silver and sends them as one contribution. No sum is
 * stored: the text field of each Entry holds it, Chosen reads it from there and Choose writes it
 * back. The step buttons and the slider go through Choose, while OnTextChange tidies the field and
 * brings the slider, the shown sum and the confirm button in line. Every sum is limited to the
 * current balance at reading.
 */
#include "game/clans/windows/dialogs/ClanContribution.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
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

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanContribution)

enum class ClanContribution::Button
{
    // These are the view indices of the buttons, so they have to match the template. OnChildClick
    // ignores other indices.
    LessGold = 0,
    MoreGold = 1,
    LessSilver = 2,
    MoreSilver = 3,
    Confirm = 21,
};

namespace
{
// Bytes outside ASCII fail this test whether char is signed or not, so parts of longer characters
// never count as digits.
bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }
}

void ClanContribution::Entry::Fields(FieldList& fields)
{
    fields("currency", currency)("money", money)("input", input)("field", field);
    fields("slider", slider)("sliderController", sliderController);
}

void ClanContribution::Fields(FieldList& fields)
{
    ClanDialog::Fields(fields);
    fields("button1", m_button1)("gold", m_gold)("silver", m_silver);
    // The template binds its controls by these names; those ending in 1 serve gold and those
    // ending in 2 silver.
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
    // The fields are not rewritten here. If a balance has fallen below the typed number, Chosen
    // caps the sum when it is next read.
    for (Entry* entry : {&m_gold, &m_silver})
    {
        const int balance = Balance(*entry);
        entry->money->View().SetWidget("Value", ClanViews::Grouped(balance));
        entry->input->View().SetWidget("Value", ClanViews::Grouped(balance));
        entry->slider->SetMaximum(float(balance));
    }
}

int ClanContribution::Balance(const Entry& entry) const
{
    // Fits the balance into an int: a negative one counts as 0, and 3 000 000 000 as 2 147 483
    // 647.
    return int(std::clamp<int64_t>(m_profile->Balance().Item(entry.currency).AmountWhole(), 0, INT_MAX));
}

/// The digits in the field are the sum, whatever the player has typed between them.
int ClanContribution::Chosen(const Entry& entry) const
{
    // With a balance of 100, "12a5" runs through 1 and 12 to 125, which is capped at 100. Capping
    // after each digit also keeps a long input from overflowing, as the sum never exceeds an int
    // before it is multiplied.
    int64_t sum = 0;
    for (char letter : entry.field->Content())
        if (IsDigit(letter))
            sum = std::min<int64_t>(sum * 10 + (letter - '0'), Balance(entry));
    return int(sum);
}

void ClanContribution::Choose(Entry& entry, int amount)
{
    // The clamp lets the step buttons pass one too few or one too many: less than 0 stays 0, and
    // more than the balance stays the balance.
    entry.field->SetContent(std::to_string(std::clamp(amount, 0, Balance(entry))));
}

/// The slider is less exact than the field, which it therefore follows without changing it.
void ClanContribution::OnSliderChange(Entry& entry)
{
    // Both sides are compared as floats. A typed 16 777 217 puts the slider at 16 777 216, but the
    // field's sum rounds to the same float, so the field keeps its exact number and the two don't
    // set each other in turn.
    if (entry.slider->Value() != float(Chosen(entry)))
        Choose(entry, Cut(entry.slider->Value()));
    NIMBOTools::PlaySound(entry.sliderController->Sound());
}

void ClanContribution::OnTextChange(Entry& entry)
{
    TextField& field = *entry.field;
    const std::string typed = field.Content();
    // The caret is remembered by the characters behind it, since tidying can remove some before
    // it. In "12x5" with the caret after the x, one character is behind; the field becomes "125"
    // and the caret lands at 2, before the 5.
    const int amount = Chosen(entry), behindCaret = int(CountCharacters(typed)) - field.Caret();
    // A field without digits becomes empty rather than "0", so the player can clear it. Leading
    // zeros vanish: "007" turns into "7".
    field.SetContent(std::ranges::any_of(typed, IsDigit) ? std::to_string(amount) : "");
    field.SetCaret(int(field.Content().size()) - behindCaret);
    entry.input->View().SetWidget("Double", ClanViews::Grouped(amount));
    entry.slider->SetValue(float(amount));
    ClanViews::SetOpen(m_button1->View(), Chosen(m_gold) > 0 || Chosen(m_silver) > 0);
}

void ClanContribution::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    switch (e.IndexAs<Button>())
    {
    case Button::LessGold:
        return Choose(m_gold, Chosen(m_gold) - 1);
    case Button::MoreGold:
        return Choose(m_gold, Chosen(m_gold) + 1);
    case Button::LessSilver:
        return Choose(m_silver, Chosen(m_silver) - 1);
    case Button::MoreSilver:
        return Choose(m_silver, Chosen(m_silver) + 1);
    case Button::Confirm:
        return Contribute();
    }
}

void ClanContribution::Contribute()
{
    std::vector<Ref<CurrencyValue>> gifts;
    for (Entry* entry : {&m_gold, &m_silver})
        if (const int amount = Chosen(*entry); amount > 0)
        {
            // A currency with nothing chosen is left out: 5 gold and 0 silver make a list of one
            // gift.
            gifts.push_back(New<CurrencyValue>(entry->currency, amount));
            KELDebug::Log(KELDebug::Source::Temp, "{0}", gifts.back()->ToString());
            Choose(*entry, 0);
        }
    // Sent once after the loop, so both currencies travel in the same request.
    KELGUI::Event(KELEvent::ClanAction, {ClanAction::Contribute, gifts});
}

/// An entry is drawn as a text field only while it has the keyboard focus.
void ClanContribution::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Micro100)
        return;
    for (Entry* entry : {&m_gold, &m_silver})
    {
        // The focus is polled: with it the frame is opaque and the line invisible, without it the
        // reverse.
        const float focus = entry->field->HasFocus() ? 1 : 0;
        KELView& input = entry->input->View();
        input.GetWidget("Main")->SetAlpha(focus);
        input.GetWidget("Frame")->SetAlpha(focus);
        input.GetWidget("Line")->SetAlpha(1 - focus);
    }
}
}
