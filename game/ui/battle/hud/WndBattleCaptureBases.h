#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/ui/battle/common/SubscriberController.h"
#include "game/ui/battle/map/TypeBattle.h"

namespace engine
{
class FieldList;
}

namespace KV
{
class IBaseDispatcher;
class ItemBattleBaseIndicator;
class KELParams;
class VNController;
enum class Message : int;

/// A bar for each base that is being captured, and a label when a capture is complete.
class WndBattleCaptureBases final : public SubscriberController
{
public:
    static constexpr const char* BASE_CAPTURE_SUCCESS = "UI_Battle_BaseCaptureSuccess";
    static constexpr const char* BASE_CAPTURE_FAIL = "UI_Battle_BaseCaptureFail";

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepDestroy() override;
    std::string Description() const override { return "[CapturingPanel] " + Here().Name; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    /// Returns the bar of a base and creates it on first use. Returns none for an unknown base.
    engine::Ref<ItemBattleBaseIndicator> BarOf(int baseId);
    void RefreshPositions();
    void LableUpdate(const std::string& localizationKey);

    engine::Colour m_greenColor = engine::Colour::Green;
    engine::Colour m_redColor = engine::Colour::Red;
    std::string m_patchSprites;   // folder of the sprites; they are looked up by name alone
    TypeBattle m_typeBattleItem = TypeBattle::None;
    engine::Ref<VNController> m_panel;
    engine::Ref<VNController> m_lable;

    engine::OrderedMap<int, engine::Ref<ItemBattleBaseIndicator>> m_items;   // by base id
    engine::Injected<IBaseDispatcher> m_baseDispatcher{engine::Optional};
};
}
