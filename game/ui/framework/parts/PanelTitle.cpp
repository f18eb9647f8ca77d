/*
 * Builds a row of tabs from texts and icon names. Set turns its parameters into m_texts, m_icons
 * and m_count, and must run before OnStart, which creates nothing when the count is 0. OnStart
 * calls PrepareFrame first, because the separators and tabs are placed by the width and height it
 * works out. The finished tabs are kept in m_items, through which OnSetup and ChangeTab reach them
 * later.
 */
#include "game/ui/framework/parts/PanelTitle.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/parts/TitleTabs.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelTitle)

void PanelTitle::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("maxItemWidth", m_maxItemWidth)("time", m_time)("globalDelay", m_globalDelay)("textOnly", m_textOnly);
    fields("color2", m_color2)("itemType", m_itemType)("autoClick", m_autoClick);
}

void PanelTitle::Set(KELParams& param)
{
    // Without an int among the parameters, the value loaded through Fields stays.
    if (param.Contains<int>())
        m_autoClick = param.Int();
    m_inactive = param.Get<std::vector<int>>();
    m_icons.clear();
    if (Ref<TitleTabs> tabs = param.Get<TitleTabs>())
        SetTabs(*tabs, param.Contains<std::string>() ? param.String() : "Tab_" + tabs->type);
    else
        SetTexts(param);
    m_count = int(m_texts.size());
}

// With the default prefix, type "TankOwner" and name "X" give the text "UI_Tab_TankOwner_X_HS" and
// the icon "TankOwner_X_HS" when IsBq() is false.
void PanelTitle::SetTabs(const TitleTabs& tabs, const std::string& prefix)
{
    std::vector<std::string> names = tabs.names;
    if (tabs.type == "TankOwner")
    {
        if (IsBq() && !names.empty())
            names.pop_back();
        for (std::string& name : names)
            name += IsBq() ? "_BQ" : "_HS";
    }
    m_texts.clear();
    for (const std::string& name : names)
    {
        m_texts.push_back("UI_" + prefix + "_" + name);
        m_icons.push_back(tabs.type + "_" + name);
    }
}

void PanelTitle::SetTexts(const KELParams& param)
{
    using Texts = std::vector<std::string>;
    m_texts = param.Get<Texts>(0);
    for (std::string& text : m_texts)
    {
        // The icon name has to be built before the text gets its prefix: the parameter "A" and the
        // text "B" give the icon "A_B" and the text "UI_B".
        m_icons.push_back(param.String() + "_" + text);
        text = "UI_" + text;
    }
    // A second list replaces the icon names built above. It may be shorter than the texts; AddTab
    // then passes an empty name for the rest.
    if (param.GetList<Texts>().size() > 1)
        m_icons = param.Get<Texts>(1);
}

void PanelTitle::OnStart()
{
    // The layout below divides by m_count.
    if (m_count == 0)
        return;
    PrepareFrame();
    if (m_itemType != KELItem::TabSettings)
        for (int i = 0; i < m_count - 1; ++i)
            AddSeparator(i);
    for (int i = 0; i < m_count; ++i)
        AddTab(i);
}

void PanelTitle::PrepareFrame()
{
    // The row gets the full item width per tab only if it fits: three tabs of 360 in a rect 1000
    // wide share 1000, not 1080.
    m_width = std::min(m_maxItemWidth * m_count, int(Rect().Width()));
    m_height = int(Rect().Height());
    // The frame starts with no width, and the Open animation is given the full size.
    View().SetWidget("Frame", Vec2{0, float(m_height)});
    View().SetAnimationValue(
        KELAnimationEvent::Open, KELAnimation::Type::Size, {float(m_width), float(m_height), 0, 0});
    View().SetAnimationTime(KELAnimationEvent::Open, m_time);
    View().SetAnimationDelay(KELAnimationEvent::Open, m_globalDelay);
}

/// Separators are created from the centre outwards, alternating right and left, and appear in that order.
void PanelTitle::AddSeparator(int place)
{
    const bool isEven = m_count % 2 == 0;
    // Places 0, 1, 2, 3 give the borders 0, -1, 1, -2. An even count has a border in the centre;
    // an odd one has a tab there, so all borders shift by half a tab. Four tabs in 400 give x = 0,
    // -100, 100; three in 300 give 50 and -50.
    const int border = place % 2 == 0 ? place / 2 : -(place / 2) - 1;
    const int shift = isEven ? 0 : m_width / m_count / 2;
    Ref<VNController> separator =
        AddChild(KELItem::TitleSeparator, Here(), "Separator_" + std::to_string(place)).As<VNController>();
    separator->Rect().SetSizeDelta({2, float(m_height)});
    separator->SetPosition({float(m_width * border / m_count + shift), 0, 0});
    if (m_textOnly || m_itemType == KELItem::TabRating)
        separator->View().SetWidget("Line", KELTools::SetAlpha(m_color2, 0));

    // Places 0, 1, 2, 3 give the steps 0, 2, 2, 4 for an even count and 1, 1, 3, 3 for an odd one.
    // Half the row is as many half tabs long as there are tabs, so with four tabs and a time of
    // 0.5 step 2 waits 0.5 * 2 / 4 = 0.25 seconds beyond the global delay.
    const int even = isEven ? 1 : 0;
    const int step = ((place + even) | 1) - even;   // the distance from the centre, in half tabs
    separator->View().SetAnimationDelay(
        KELAnimationEvent::Open, m_globalDelay + m_time * float(step) / float(m_texts.size()));
    m_separators.push_back(separator);
}

void PanelTitle::AddTab(int index)
{
    Ref<VNController> tab = AddChild(m_itemType, Here(), "", m_textOnly).As<VNController>();
    KELView& view = tab->View();
    view.SetIndex(index);
    // The centre of the tab, measured from the middle of the row: four tabs in 400 lie at -150,
    // -50, 50 and 150.
    float x = (float(index) + 0.5f) / float(m_count) * float(m_width) - float(m_width / 2);
    // These tabs have no separators; the first moves 5 to the left and the others 5 to the right,
    // which leaves a gap after the first.
    if (m_itemType == KELItem::TabSettings)
        x += index == 0 ? -5 : 5;
    tab->SetPosition({x, 0, 0});
    tab->Rect().SetSizeDelta({float(m_width / m_count), float(m_height)});

    view.SetWidget("Text", m_texts[size_t(index)]);
    view.SetAnimationDelay(KELAnimationEvent::Open, m_globalDelay + 0.3f);
    if (m_textOnly)
    {
        if (Ref<KELWidget> text = view.GetWidget("Text"))
            text->SetPosY(2);
        view.SetWidget("Background", m_color2);
    }
    else
        SetIcon(*tab, index < int(m_icons.size()) ? m_icons[size_t(index)] : "");

    m_items.push_back(tab);
    if (std::ranges::count(m_inactive, index))
        view.Disable();
    // An index outside the row, such as -1, selects no tab here.
    if (index == m_autoClick)
        view.SetSelectedOnStart(true);
}

// When no sprite is found for the name, the icon widget is hidden and the text moves to the
// origin, as it needs no room for an icon.
void PanelTitle::SetIcon(VNController& tab, const std::string& name)
{
    if (Ref<Sprite> icon = NIMBOTools::TryGetSprite(name))
        return tab.View().SetWidget("Icon", icon, true);
    if (tab.View().GetWidget("Icon"))
        tab.View().HideWidget("Icon");
    if (Ref<KELWidget> text = tab.View().GetWidget("Text"))
        text->SetPos({0, 0, 0});
}

void PanelTitle::OnSetup(KELParams& param)
{
    const auto first = param.Get<std::vector<int>>(0);
    const auto second = param.Get<std::vector<int>>(1);
    // Stops at the shortest of the three lists, so tabs without a number in both lists are not set
    // up.
    for (size_t i = 0; i < m_items.size() && i < first.size() && i < second.size(); ++i)
        m_items[i]->Setup({first[i], second[i]});
}

/// Passes the selection of a clan tab on to its child view, which holds the selected look.
void PanelTitle::OnChildSelect(const KELViewEventArgs& e, bool selected)
{
    if (e.Item() != KELItem::TabClans)
        return;
    Ref<KELController> face = e.Sender().Controller().GetChild(0);
    if (!face)
        return;
    if (selected)
        face->View().Select();
    else
        face->View().Deselect();
}

void PanelTitle::ChangeTab(int index)
{
    // Indices outside the row select the nearest end: with three tabs, 7 selects the last and -1
    // the first. An empty row is excluded because the upper limit would be -1.
    if (!m_items.empty())
        m_items[size_t(std::clamp(index, 0, int(m_items.size()) - 1))]->View().Select();
}
}
