#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The tab of one area, with the player's place there and how it has changed.
class ItemTabRating final : public VNController
{
public:
    static constexpr int noPlace = -1;

    void Fields(engine::FieldList& fields) override;
    /// The place, then the places gained.
    void OnSetup(KELParams& param) override;

private:
    engine::Colour m_placeLose{1, 1, 1, 1};
};
}
