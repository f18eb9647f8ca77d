/*
 * Lays out the player's cars and his empty slots as cards and reports the car he picks. Cards and
 * entries are added in the same order, so a card's view index is its position in both m_content
 * and m_cards. Choose only raises events; it is Close, given a unit's id, that ends the choice and
 * fixes the cards. TimeIsUp picks for a player who hasn't, by clicking a card for him.
 */
#include "game/ui/battle/selection/CarChoice.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Selectable.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/UIUnitSlot.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CarChoice)

void CarChoice::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("soundOfChoice", m_soundOfChoice);
}

void CarChoice::OnSetup(KELParams& param)
{
    const auto cars = param.Get<std::vector<Ref<IUIUnit>>>();
    m_content.assign(cars.begin(), cars.end());
}

void CarChoice::Init()
{
    View().Open();
    // Added behind the cars and before any card is made, so the loop below covers both.
    for (int slot = 0; slot < m_profile->EmptySlots(); ++slot)
        m_content.push_back(New<UIUnitSlot>("UI_EmptySlot", IUIUnitSlot::Free));
    for (const Ref<IUIItemBottom>& entry : m_content)
        AddCard(entry);
    MarkFirstChoice();
}

void CarChoice::AddCard(const Ref<IUIItemBottom>& entry)
{
    Ref<KELController> card = AddChild(KELItem::Bottom, m_grid, "", /*monopolist*/ true);
    card->View().SetIndex(int(m_cards.size()));
    card->Set(*KELParams::New({entry, ConsumableSlotType::None}));
    Ref<IUIUnit> unit = entry.As<IUIUnit>();
    // A wreck stays enabled but can't be selected; an empty slot is neither.
    card->View().SetIsSelectable(unit && !unit->IsDestroyed());
    card->View().SetEnabled(bool(unit));   // a driver who still steers shall not end on an empty slot
    m_cards.push_back(card);
}

/// A gamepad's focus begins on the garage's car, or on the first that isn't wrecked.
void CarChoice::MarkFirstChoice()
{
    // A copy, since reordering m_cards itself would break its match with the view indices.
    std::vector<Ref<KELController>> cars = m_cards;
    std::erase_if(cars, [](const Ref<KELController>& card) { return !card->View().IsSelectable(); });
    // Brings the garage's car to the front and keeps the order of the rest. If that car is
    // wrecked, it was erased above and the first intact one leads.
    std::ranges::stable_partition(cars, [this](const Ref<KELController>& card) { return IsHangarCar(*card); });
    if (!cars.empty())
        cars.front().As<VNController>()->SetLeadsOn(true);
}

void CarChoice::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Bottom)
        Choose(e.Index());
}

void CarChoice::Choose(int index)
{
    Ref<IUIUnit> unit = m_content.at(index).As<IUIUnit>();
    // Once Close has run, later clicks change nothing.
    if (m_isClosed || !unit || unit->IsDestroyed())
        return;
    NIMBOTools::PlaySound(m_soundOfChoice);
    // Both events are raised, so the pick counts for the battle and for the hangar alike.
    KELGUI::Event(KELEvent::UnitBattleSelected, {unit->ID()});
    KELGUI::Event(KELEvent::UnitHangarSelected, {unit->ID()});
}

void CarChoice::Close(int unitId)
{
    m_isClosed = true;
    // Goes by the unit's id, not by the last click, so the marked card is the one the caller
    // confirms.
    for (const Ref<KELController>& card : m_cards)
        if (m_content[card->View().Index()]->ID() == unitId)
            card->View().Select();
        else
            card->View().Disable();
}

bool CarChoice::IsHangarCar(const KELController& card) const
{
    return m_content[card.View().Index()]->ID() == m_maindata->SelectedHangarUnit()->ID();
}

void CarChoice::TimeIsUp(WindowShowCause cause)
{
    // The card under the gamepad's focus, found by comparing scene objects; a focused wreck or
    // empty slot doesn't count.
    const auto isFramed = [](const Ref<KELController>& card) {
        const Ref<engine::Selectable> focus = Selection::Current();
        return NIMBOManager::IsGamepad() && focus && &focus->Here() == &card->Here() && card->View().IsSelectable();
    };
    // The framed card comes first. The garage's car is the fallback for the first selection alone;
    // otherwise no card is clicked.
    auto car = std::ranges::find_if(m_cards, isFramed);
    if (car == m_cards.end() && cause == WindowShowCause::UnitSelectionFirst)   // later the battle chooses
        car = std::ranges::find_if(m_cards, [this](const auto& card) { return IsHangarCar(*card); });
    if (car != m_cards.end())
        (*car)->View().Click();
}
}
