/*
 * Fills a window with a row for each server or region and turns a click on a row, then on the
 * button, into a choice. OnSetup takes the lists and Init makes the rows; after that the servers'
 * rows are refreshed every second and the recommendation every five. A row's index is also used as
 * an index into the server list or the region list, so the window counts on only one of them being
 * filled.
 */
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/link/IUIServer.h"
#include "game/interfaces/multiplayer/PhotonRegionServer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
/// Lists game servers or regions of the room service with their pings, and lets the player pick one.
class WndPickServer final : public VNController
{
public:
    void Fields(FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void StepFrame() override;

private:
    static const char* IndicatorOf(int ping);
    KELView& AddRow(const std::string& name);
    // An index without a row throws, as at() checks the range.
    KELView& Row(size_t index) const { return m_items.at(index)->View(); }
    void OnItemSelect(VNController& item) { m_current = size_t(item.View().Index()); }
    void RefreshServers();
    void Recommend();
    void Pick(size_t index);
    void Confirm();

    Ref<SceneObject> m_grid;
    Ref<KELController> m_content;
    Ref<KELController> m_btnAction;

    std::vector<Ref<IUIServer>> m_servers;
    std::vector<PhotonRegionServer> m_regions;
    std::vector<Ref<VNController>> m_items;
    std::optional<size_t> m_picked;
    size_t m_current = 0;   // where the gamepad's frame is
    size_t m_recommended = 0;
    int m_bestPing = 998;   // that of a server without an answer is 999
};

ENGINE_CLASS(WndPickServer)

void WndPickServer::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("content", m_content)("btnAction", m_btnAction);
}

void WndPickServer::OnSetup(KELParams& param)
{
    m_servers = param.Get<std::vector<Ref<IUIServer>>>();
    m_regions = param.Get<std::vector<PhotonRegionServer>>();
}

// Both limits belong to yellow: 99 is green, 100 and 200 are yellow, 201 is red.
const char* WndPickServer::IndicatorOf(int ping)
{
    constexpr int goodBelow = 100, badAbove = 200;   // milliseconds
    if (ping < goodBelow)
        return "indicator_green";
    return ping > badAbove ? "indicator_red" : "indicator_yellow";
}

void WndPickServer::Init()
{
    EnableUpdate(true);
    for (const Ref<IUIServer>& server : m_servers)
        AddRow(server->Name());
    for (const PhotonRegionServer& region : m_regions)
    {
        KELView& row = AddRow(region.RegionCode);
        row.SetWidget("IconIn", IndicatorOf(region.Ping));
        row.SetWidget("Ping", Format("{0}ms", region.Ping));
        // Ticks the region that Confirm has stored earlier.
        if (region.RegionCode == Prefs::Text(PhotonRegionServer::ChosenKey))
            row.ShowWidget("Checker");
    }
    // Without rows there is no front item to focus.
    if (m_items.empty())
        return;
    if (m_input->ForceGamepad())
        m_items.front()->JoyFocus();
    if (KELGUI::WindowExists(KELWindow::Settings))
        View().ShowWidget("Background");
}

KELView& WndPickServer::AddRow(const std::string& name)
{
    Ref<VNController> item = m_content->AddChild(KELItem::PickServer, m_grid).As<VNController>();
    // The index is the row's place in m_items, and clicks and gamepad selection report it back. It
    // has to be set before the push, while the size still equals that place.
    item->View().SetIndex(int(m_items.size()));
    item->View().SetWidget("Text", name);
    item->OnJoySelect().Add(Bind<&WndPickServer::OnItemSelect>(this));
    m_items.push_back(item);
    return item->View();
}

void WndPickServer::StepFrame()
{
    // The row clicked is the one OnItemSelect noted last, or the first one if nothing has been
    // selected yet.
    if (!m_items.empty() && (Keyboard::Pressed(Key::Enter) || Keyboard::Pressed(Key::Space)))
        Row(m_current).Click();
}

void WndPickServer::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        RefreshServers();
    else if (type == KELUpdateType::Sec5)
        Recommend();
}

void WndPickServer::RefreshServers()
{
    // Init adds the servers' rows before those of the regions, so a server and its row share an
    // index.
    for (size_t index = 0; index < m_servers.size(); ++index)
    {
        const IUIServer& server = *m_servers[index];
        KELView& row = Row(index);
        row.SetWidget("Ping", Format("{0}ms", server.Ping()));
        row.SetWidget("IconIn", IndicatorOf(server.Ping()));
        row.SetWidget("IconIn", server.Color());
        if (server.Active())
            row.Enable();
        else
            row.Disable();
    }
}

/// A server stays recommended until another one answers faster than it ever did.
void WndPickServer::Recommend()
{
    for (size_t index = 0; index < m_servers.size(); ++index)
    {
        const IUIServer& server = *m_servers[index];
        // The ping must be strictly lower than the best so far. With pings of 80, 60 and 60 the
        // first server gets the label, the second takes it over, and the third changes nothing.
        if (!server.Active() || !Row(index).IsEnabled() || server.Ping() >= m_bestPing ||
            server.Name() == "For Approvement")
            continue;
        m_bestPing = server.Ping();
        // The old label is cleared before the new one is set. In the other order, a recommended
        // server that beats its own best ping would lose its label. At the first recommendation
        // this clears row 0, which has no label yet.
        Row(std::exchange(m_recommended, index)).SetWidget("Recommended", "");
        Row(index).SetWidget("Recommended", "(" + KELGUI::Localize("UI_ServerList_Recommended") + ")");
    }
}

void WndPickServer::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::PickServer)
        Pick(size_t(e.Index()));
    else if (e.Item() == KELItem::Button && m_picked)
        Confirm();
}

void WndPickServer::Pick(size_t index)
{
    // The previous row gets its plain background back first, so that picking the same row twice
    // leaves it highlighted.
    if (m_picked)
        Row(*m_picked).SetWidget("Background", "button_volume");
    m_picked = index;
    Row(index).SetWidget("Background", "no_glare_button_green");
    m_btnAction->View().Enable();
}

void WndPickServer::Confirm()
{
    // Without regions the picked index means a server. It is passed on as an event, together with
    // whether the settings window is open.
    if (m_regions.empty())
        return KELGUI::Event(KELEvent::ServerPicked, {int(*m_picked), KELGUI::WindowExists(KELWindow::Settings)});
    // The region is saved before the message box is shown, so the choice does not depend on the
    // answer to it. Init reads the same key to tick the row.
    Prefs::Set(PhotonRegionServer::ChosenKey, m_regions.at(*m_picked).RegionCode);
    Prefs::Save();
    m_options->Event(Message::MessageBox,
        {MessageBoxType::ServerSelect, "UI_MB_ServerSelectingTittle", "UI_MB_ServerSelectingText", "UI_Quit"});
}
}
