/*
 * Fills a cover for the loading of a battle map from the map that setup receives, and takes it
 * away when a page is requested. Setup has to run before Init, which reads the name of the stored
 * map. A request for the battle page is ignored while the player's team number is negative, so the
 * cover stays until a later request.
 */
#include "game/ui/hangar/start/WndMapLoader.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndMapLoader)

void WndMapLoader::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("tipsCount", m_tipsCount)("tipsOnBases", m_tipsOnBases)("spiner", m_spiner);
}

void WndMapLoader::OnSetup(KELParams& param)
{
    m_map = param.Get<IMapEntity>();
    View().SetWidget("Background", m_map->LoadingScreen());

    // The picture is twice as wide as high. It covers the screen.
    const KELResolutionParams& screen = *KELGUI::ResolutionParameters();
    // Taking the larger value covers the screen both ways. At 1920 x 1080 the picture is max(1920,
    // 2160) = 2160 wide and 1080 high; at 2400 x 1080 it is 2400 by 1200.
    const float width = float(std::max(screen.ActiveWidth(), 2 * screen.ActiveHeight()));
    if (Ref<KELWidget> background = View().GetWidget("Background"))
        background->SetSize({width, width / 2});
}

void WndMapLoader::Init()
{
    Here().MoveToIndex(-1);
    constexpr KELAnimationEvent spin = KELAnimationEvent::Custom1;
    m_spiner->View().PlayAnimation(spin);
    View().SetWidget("Text", m_map->Name());
    // The tips on bases come last, so a smaller bound leaves them out. With 20 tips, 5 of them on
    // bases, a mode without teams draws from 15.
    const int tips = GameData::IsTeamMode() ? m_tipsCount : m_tipsCount - m_tipsOnBases;
    View().SetWidget("Tip", "UI_Tip_" + std::to_string(KELTools::GetRandom(tips)));
}

void WndMapLoader::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::WindowOpened)
        Here().MoveToIndex(-1);
    else if (event == KELEvent::LayoutRequest && !IsTooEarly(param))
        KELGUI::Hide({KELWindow::MapLoader});
}

/// Without a team the player can't choose a car, and the battle's page is empty.
bool WndMapLoader::IsTooEarly(const KELParams& request) const
{
    return request.Contains(VNPage::Battle) && m_maindata->PlayerListInfo().MyTeam() < 0;
}
}
