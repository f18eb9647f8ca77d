/*
 * Keeps the canvas scale, subscribes to the services and answers the UI's questions about
 * vehicles, consumables and slots. Vehicle data comes from the holder passed to SetData, or
 * straight from m_mainData. The consumable lookups build on one another, from CurrentUnit through
 * UnitConsumables to the slot queries, so an absent unit ends as an empty list or a null
 * reference. StepCreate has to run before anything that uses the canvas, and StepDestroy undoes
 * StepStart.
 */
#include "game/ui/framework/pages/NIMBOStatic.h"

#include "engine/audio/SoundListener.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/NIMBOHangarData.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NIMBOStatic)

namespace
{
using Source = KELDebug::Source;
using Consumable = Ref<IUIConsumable>;

// Gives the first match or null. The Ref is returned by value, so it outlives the temporary list
// that callers pass in.
template<class Test> Consumable FindConsumable(const std::vector<Consumable>& consumables, Test test)
{
    auto found = std::ranges::find_if(consumables, test);
    return found == consumables.end() ? nullptr : *found;
}
}

void NIMBOStatic::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("converter", m_converter)("debugMessages", m_debugMessages)("pcResolutionFactor", m_pcResolutionFactor)(
        "colorPos", m_colorPos)("colorNeg", m_colorNeg);
}

void NIMBOStatic::StepCreate() { m_canvas = Here().Get<engine::Canvas>(); }

void NIMBOStatic::StepStart()
{
    m_mainData->AddSubscriber(*this);
    m_options->AddSubscriber(*this);
    KELManager::AddSubscriber(*this);
    KELManager::OnUpdateEvent().Add(Bind<&NIMBOStatic::OnUpdate>(this));
}

// Takes back each subscription of StepStart, or the sources would keep a subscriber that is gone.
// The current unit is subscribed to separately, and there may be none.
void NIMBOStatic::StepDestroy()
{
    KELManager::OnUpdateEvent().Remove(Bind<&NIMBOStatic::OnUpdate>(this));
    KELManager::RemoveSubscriber(*this);
    m_mainData->RemoveSubscriber(*this);
    m_options->RemoveSubscriber(*this);
    if (m_data && m_data->CurrentUnit())
        m_data->CurrentUnit()->RemoveSubscriber(*this);
}

// Canvas

float NIMBOStatic::CanvasCoefficient() const { return m_canvas->UnitsPerPixel(); }

Ref<LayoutRect> NIMBOStatic::CanvasRect() const { return LayoutRect::Of(m_canvas->Here()); }

void NIMBOStatic::SetPCScale(bool scaled)
{
    // Scaling multiplies the current values, so a repeat must stop here: with a factor of 1.5 a
    // reference width of 1000 becomes 1500, and a second switch on would make it 2250. Switching
    // off multiplies by 1 / 1.5 and gives 1000 again, provided the factor is the same as before.
    if (scaled == m_pcScale)
        return;
    m_pcScale = scaled;
    const float factor = scaled ? m_pcResolutionFactor : 1 / m_pcResolutionFactor;
    m_canvas->SetReferenceResolution(m_canvas->ReferenceResolution() * factor);
    KELGUI::SetResolutionScale(scaled ? m_pcResolutionFactor : 1);
    if (Ref<Camera> camera = KELGUI::MainCamera())
        camera->OrthographicSize *= factor;
}

Vec2 NIMBOStatic::WorldToCanvasPoint(Vec3 point, IMainCamera& camera) const
{
    // Screen pixels times canvas units per pixel: with a coefficient of 0.5, pixel (800, 600)
    // becomes (400, 300). The z value is dropped.
    Vec3 pixel = camera.Camera().ToScreen(point);
    return Vec2{pixel.x, pixel.y} * CanvasCoefficient();
}

void NIMBOStatic::EnableListener(bool enable)
{
    if (Ref<SoundListener> listener = Here().Get<SoundListener>())
        listener->SwitchOn(enable);
}

void NIMBOStatic::AddDebug(const std::string& text)
{
    constexpr size_t mostLines = 10;
    // The newest line goes in front with a running number from 0. The eleventh call adds number 10
    // and drops number 0 from the end.
    m_debugStrings.insert(m_debugStrings.begin(), std::to_string(m_debugCount++) + ") " + text);
    if (m_debugStrings.size() > mostLines)
        m_debugStrings.pop_back();
}

Ref<Sprite> NIMBOStatic::GetSprite(const std::string& subfolder, const std::string& name) const
{
    return NIMBOTools::LoadSprite(subfolder, name);
}

// Values of the scene's data holder

void NIMBOStatic::SetData(Ref<NIMBOHangarData> data)
{
    // Only a holder that is really replaced gives up its unit; setting the same one again keeps
    // the link.
    if (m_data && m_data != data && m_data->CurrentUnit())
        Unlink(m_data->CurrentUnit());
    KELDebug::Log(Source::Temp, "DATA SET");
    m_data = data;
    // The first call uses up the flag, even with null data or in a battle. m_data is already set
    // here, so handlers of DataInited that ask for the data find the new holder.
    const bool isFirst = std::exchange(m_firstInit, false);
    if (data && !NIMBOManager::IsBattle())
        KELGUI::Event(KELEvent::DataInited, {isFirst}, isFirst ? 1 : 0);
}

Ref<NIMBOHangarData> NIMBOStatic::Data() const
{
    if (!m_data)
        KELDebug::Warning(Source::Temp, "UI data instance doesn't exist!");
    return m_data;
}

Ref<IUIUnit> NIMBOStatic::CurrentUnit() const
{
    // The first own vehicle stands in only when there is no holder. A holder without a current
    // unit gives null.
    if (Ref<NIMBOHangarData> data = Data())
        return data->CurrentUnit();
    std::vector<Ref<IUnitHangar>> own = m_mainData->MyUnits();
    return own.empty() ? nullptr : own[0].As<IUIUnit>();
}

std::vector<Ref<IUIModule>> NIMBOStatic::UnitModules() const { return CurrentUnit()->UIModules(); }

std::vector<Ref<IUIParameter>> NIMBOStatic::CTCParameters() const
{
    Ref<NIMBOHangarData> data = Data();
    return data ? data->CTCParameters() : std::vector<Ref<IUIParameter>>();
}

Ref<IUIConsumable> NIMBOStatic::CurrentTemplateConsumable() const
{
    Ref<NIMBOHangarData> data = Data();
    return data ? data->CurrentTemplateConsumable() : nullptr;
}

Ref<IUIConsumable> NIMBOStatic::CurrentUnitConsumable() const
{
    Ref<NIMBOHangarData> data = Data();
    return data ? data->CurrentUnitConsumable() : nullptr;
}

std::vector<Ref<IUIPlayer>> NIMBOStatic::Players() const
{
    Ref<NIMBOHangarData> data = Data();
    return data ? data->Players() : std::vector<Ref<IUIPlayer>>();
}

const OrderedMap<KELWindow, std::vector<Ref<IIndicator>>>& NIMBOStatic::IndicatorsDict() const
{
    // The method returns a reference, so the empty case needs a map that lives on after the call.
    static const NIMBOHangarData::Indicators none;
    Ref<NIMBOHangarData> data = Data();
    return data ? data->UnitIndicators() : none;
}

// Vehicles and consumables

std::vector<Ref<IUIUnit>> NIMBOStatic::Units() const { return m_mainData->VehicleItems(); }

Ref<IUIUnit> NIMBOStatic::GetUnit(int id) const { return m_mainData->GetUnitHangar(id).As<IUIUnit>(); }

std::vector<Consumable> NIMBOStatic::Consumables() const { return m_mainData->UIConsumables(); }

std::vector<Consumable> NIMBOStatic::ClanConsumables() const { return m_mainData->UIClanConsumables(); }

std::vector<Consumable> NIMBOStatic::UnitConsumables() const
{
    Ref<IUIUnit> unit = CurrentUnit();
    return unit ? unit->Consumables() : std::vector<Consumable>();
}

Consumable NIMBOStatic::GetSlotConsumable(int slotID) const
{
    return FindConsumable(UnitConsumables(), [=](const Consumable& found) { return found->SlotID() == slotID; });
}

Consumable NIMBOStatic::GetCurrentSlotConsumable() const { return GetSlotConsumable(m_currentSlotID); }

Consumable NIMBOStatic::GetUnitConsumable(int id) const
{
    return FindConsumable(UnitConsumables(), [=](const Consumable& found) { return found->ID() == id; });
}

std::vector<Consumable> NIMBOStatic::GetUnitConsumablesOfType(ConsumableSlotType type) const
{
    // A copy, so erasing from it leaves the unit's own list alone.
    std::vector<Consumable> found = UnitConsumables();
    std::erase_if(found, [=](const Consumable& consumable) { return consumable->SlotType() != type; });
    return found;
}

// Slots

void NIMBOStatic::SetCurrentSlotID(int id)
{
    if (id != m_currentSlotID)
        KELDebug::Log(Source::Model, "CurrentSlotID set to {0}", id);
    m_currentSlotID = id;
}

void NIMBOStatic::SetShopConsumableID(int id)
{
    m_shopConsumableID = id;
    KELDebug::Log(Source::Temp, "ShopConsumableID set to {0}", id);
}

int NIMBOStatic::CurrentSlotTypeGroupIndex() const
{
    // The position found here also indexes ConsumableSlotsCount and the group starts, so these
    // lists must keep the same order.
    const std::vector<ConsumableSlotType>& types = m_mainData->ConsumableTypes();
    auto found = std::ranges::find(types, m_currentSlotType);
    return found == types.end() ? -1 : int(found - types.begin());
}

int NIMBOStatic::CurrentSlotGroupSlotsCount() const
{
    const int group = CurrentSlotTypeGroupIndex();
    return group < 0 ? 0 : m_mainData->ConsumableSlotsCount().at(group);
}

int NIMBOStatic::CurrentSlotGroupStartIndex() const
{
    const int group = CurrentSlotTypeGroupIndex();
    // Start 0 is also that of the first group; an unknown type shows only as -1 from
    // CurrentSlotTypeGroupIndex.
    return group < 0 ? 0 : ConsumablesSlotGroupStartIndex().at(group);
}

const std::vector<int>& NIMBOStatic::ConsumablesSlotGroupStartIndex() const
{
    // A running sum, filled once: counts 2, 3, 1 give starts 0, 2, 5, so the second group has
    // three slots from index 2. Later changes of the counts are not picked up.
    if (m_slotGroupStarts.empty())
        for (int start = 0; int count : m_mainData->ConsumableSlotsCount())
        {
            m_slotGroupStarts.push_back(start);
            start += count;
        }
    return m_slotGroupStarts;
}
}
