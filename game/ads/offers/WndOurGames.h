#pragma once

#include "game/ads/offers/GameItem.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IDevelopmentData;

/// Lists the games that its template names. A click opens a game's store page in the browser.
class WndOurGames final : public VNController
{
public:
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    void ChooseGamesToShow();
    /// Returns whether the game has no page at this platform's store.
    bool PlatformPredicat(const GameItem& game) const;
    void AddItem(const GameItem& game, int index);

    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<VNController> m_content;
    engine::Ref<VNController> m_scrollBar;   // optional
    std::vector<GameItem> m_games;

    engine::Injected<IDevelopmentData> m_developmentData;
};
}
