#pragma once

#include "engine/scene/Tween.h"
#include "game/interfaces/settings/UnitMarkerType.h"
#include "game/ui/battle/markers/TankIndicatorBase.h"

namespace KV
{
/// The preview of a vehicle's marker on the settings page. It knows all marker options and stacks the lines that they
/// switch on.
class ItemBattleTankIndicatorHangar final : public TankIndicatorBase
{
public:
    void Refresh(bool byUpdate) override;
    void ApplyOptions(engine::Ref<IOptions> options) override;
    void SetDataMessageChat(const std::string& commandMessage);
    /// A negative distance hides the figure.
    void SetDistance(int metres);
    void SetCurrentColor(engine::Colour color) override;
    void DisplayFullInfo() override;

    void OnSetup(KELParams& param) override;

private:
    enum DamageColor : size_t
    {
        OwnHit,
        OtherHit,
        Heal,
    };

    void ShowHit(const KELParams& param, float percent) override;
    void ShowDistance(float distance) override;
    void RecalculateWidgetsPositions() override;

    bool Shows(UnitMarkerType part) const { return !m_hiddenParts.contains(part); }
    void FollowMark();
    /// Hangs a companion on its line, or beside it on the line's parent.
    engine::LayoutRect& RecalculateCombinedWidgets(
        const char* companion, const char* line, engine::Vec2 anchor, engine::Vec2 position, bool toParent);

    std::set<UnitMarkerType> m_hiddenParts;
    std::optional<engine::Tween> m_tweener;   // of the flash
};
}
