#pragma once

#include "game/interfaces/ui/KELItem.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
struct TitleTabs;

/// The row of tabs at the top of a window. Its owner sets the names before it starts; it opens with a frame that grows
/// from the middle, while separators appear where the frame has arrived.
class PanelTitle final : public VNController
{
public:
    /// Takes TitleTabs or a list of texts, the index of the tab to select, and a list of disabled tabs.
    void Set(KELParams& param) override;
    void ChangeTab(int index);

    void Fields(engine::FieldList& fields) override;
    void OnStart() override;
    void OnSetup(KELParams& param) override;
    void OnChildSelect(const KELViewEventArgs& e, bool selected) override;

private:
    void SetTabs(const TitleTabs& tabs, const std::string& prefix);
    void SetTexts(const KELParams& param);
    void PrepareFrame();
    void AddSeparator(int place);
    void AddTab(int index);
    void SetIcon(VNController& tab, const std::string& name);

    int m_width = 0;
    int m_height = 0;
    int m_maxItemWidth = 360;
    int m_count = 0;
    float m_time = 0.5f;   // the duration of the Open animation
    float m_globalDelay = 0;
    std::vector<std::string> m_texts;
    std::vector<std::string> m_icons;
    int m_autoClick = 0;
    bool m_textOnly = false;
    engine::Colour m_color2{1, 1, 1, 1};   // the background of tabs without icons
    KELItem m_itemType = KELItem::Tab;
    std::vector<engine::Ref<VNController>> m_items;
    std::vector<int> m_inactive;
    std::vector<engine::Ref<VNController>> m_separators;
};
}
