/*
 * Fills a tab with a place such as "#12" and the size of its change, while the two arrows and, for
 * a loss, the text colour tell the direction.
 */
#include "game/ui/hangar/ratings/ItemTabRating.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemTabRating)

void ItemTabRating::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("placeLose", m_placeLose);
}

void ItemTabRating::OnSetup(KELParams& param)
{
    const int place = param.Get<int>(0);
    // Without a place the shift isn't read, so the number and both arrows stay off.
    const int shift = place == noPlace ? 0 : param.Get<int>(1);
    View().SetWidget("Value", place == noPlace ? "" : "#" + std::to_string(place));
    View().SetWidget("Change", shift == 0 ? "" : std::to_string(std::abs(shift)));
    View().EnableWidget("Arrow", shift > 0);
    View().EnableWidget("ArrowRed", shift < 0);
    if (shift < 0)
        View().SetWidget("Change", m_placeLose);
}
}
