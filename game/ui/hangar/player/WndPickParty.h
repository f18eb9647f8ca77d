#pragma once

#include "engine/scene/Tween.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
}

namespace KV
{
/// Lets the player choose one of three parties. The chosen entry widens, and the confirm button slides under it.
class WndPickParty final : public VNController
{
public:
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnResolutionChange(KELResolutionParams& param) override;
    void Fields(engine::FieldList& fields) override;

private:
    static constexpr size_t parties = 3;
    /// For each chosen entry, a number for each of the three entries.
    using Table = std::array<std::vector<int>, parties>;

    void Animate(size_t chosen);
    void SlideButton(size_t chosen);
    void MoveTo(engine::LayoutRect& rect, int x);
    void Play(const engine::Tween& tween);

    engine::Ref<VNController> m_button;
    std::vector<engine::Ref<engine::LayoutRect>> m_items, m_masks;
    std::vector<engine::Ref<engine::Image>> m_flagsSprites;
    Table m_positions, m_flags, m_sizes;
    std::vector<int> m_buttonPositions;   // by chosen entry

    int m_buttonPosY = -900;
    size_t m_currentIndex = 0;
    std::vector<engine::Tween> m_tweens;
};
}
