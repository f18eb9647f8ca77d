#pragma once

#include "game/ads/offers/GameItem.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// Lists the games that its template names. A click opens a game's store page in the browser.
class WndOurGames final : public VNController
{
public:
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<VNController> m_content;
    std::vector<GameItem> m_games;
};
}
