#pragma once

#include "game/interfaces/ui/KELEvent.h"
#include "game/ui/battle/common/SubscriberController.h"

namespace engine
{
class FieldList;
class LayoutRect;
}

namespace KV
{
class IBaseDispatcher;
class IBattleController;
class IIndicator;
class ISceneManager;
class ItemIndicatorMap;
class KELParams;
class KELViewEventArgs;
class VNController;
enum class Message : int;

/// The map's picture with a marker for each listed vehicle, base and target. It is divided into 10 × 10 cells, rows A
/// to J from the top and columns 0 to 9; a press on a cell calls the team's attention to it.
class WndBattleMiniMap final : public SubscriberController
{
public:
    /// Where a point of the world lies, from the picture's top right corner.
    static engine::Vec2 ToMinimap(engine::Vec3 position);

    engine::Ref<ItemIndicatorMap> MarkerOf(const engine::Ref<IIndicator>& indicator) const;   // or none

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepFrame() override;
    void StepDestroy() override;
    std::string Description() const override { return "[CapturingPanel] " + Here().Name; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;

private:
    struct Marker
    {
        engine::Ref<IIndicator> indicator;
        engine::Ref<ItemIndicatorMap> item;
    };

    /// How the world lies on the picture.
    struct Projection
    {
        engine::Vec3 topRight;
        engine::Vec2 scale{1, 1};   // canvas units per metre
    };

    bool FindCorners();
    void RefreshIndicators();
    void AddUnitIndicator(const engine::Ref<IIndicator>& indicator);
    void RemoveIndicator(const engine::Ref<IIndicator>& indicator);
    void ShowCallOut(const KELParams& param);
    void ShowWarning(engine::Vec2 cell);
    float CellSize() const;

    engine::Ref<VNController> m_panelTankIndicators;

    engine::Ref<engine::LayoutRect> m_picture;   // the parent of all markers
    bool m_hasCorners = false;
    std::vector<Marker> m_markers;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBaseDispatcher> m_baseDispatcher{engine::Optional};

    static engine::Global<Projection> m_projection;
};
}
