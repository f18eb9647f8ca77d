/*
 * Lays out the linking window as a stack of rows: first the group lines, then the platforms, in
 * one or two columns. Each redraw destroys the old lines and builds new ones from the template,
 * then fits the container to the number of rows. The base class draws the state of the platform
 * lines and handles the clicks, while this class chooses what is offered and shows the reward.
 */
#include "game/social/windows/WndSocial.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/social/windows/ItemSocial.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndSocial)

namespace
{
constexpr float socialRowStep = 137;
constexpr float socialLineGap = 10;
}

void WndSocial::Fields(FieldList& fields)
{
    LinkingWindow::Fields(fields);
    fields("lineTemplate", m_lineTemplate)("lines", m_lines)("cars", m_cars);
    fields("widthBesideReward", m_widthBesideReward)("widthAlone", m_widthAlone);
}

void WndSocial::Init()
{
    LinkingWindow::Init();
    // On the portal the base Init returns before it draws, but the groups and the e-mail line are
    // still wanted there.
    if (m_socialSettings->PlatformMoimirOrGCMail())
        UpdateUI();
    if (m_socialSettings->IsRewardOffered())
        ShowReward();
}

void WndSocial::ShowReward()
{
    const Ref<CurrencyValue> reward = m_maindata->RewardConnectSocialNet();
    m_connectCont->Here().SetActive(true);
    m_connectCont->View().SetWidget("Value", reward->AmountWhole());
    m_connectCont->View().SetWidget("Icon", NIMBOTools::GetPriceIcon(reward->Type()));
    // The button starts disabled until the player has joined. The base class enables it later, on
    // SocialEnableButton.
    m_btnReceive->View().SetDisableOnStart(!m_socialSettings->SocialJoined());
}

/// VK is offered in Russian only, but whoever is linked to a network can always leave it.
bool WndSocial::Offers(SocialPlatform platform) const
{
    const bool fitsLanguage =
        platform == SocialPlatform::Facebook || platform == m_socialSettings->CurrentRegionSocial();
    return m_socialSettings->IsAvailable(platform) && (fitsLanguage || platform == m_socialSettings->Platform());
}

void WndSocial::UpdateUI()
{
    constexpr std::pair<SocialPlatform, Button> groups[] = {
        {SocialPlatform::Facebook, Button::JoinFacebook}, {SocialPlatform::Vkontakte, Button::JoinVkontakte}};
    // The exchange leaves m_items empty at once, so AddLine starts a new list while the old lines
    // are being destroyed.
    for (const Ref<ItemSocial>& line : std::exchange(m_items, {}))
        line->View().Destroy();

    int row = 0;
    for (const auto& [platform, button] : groups)
        if (Offers(platform))
        {
            ItemSocial& line = AddLine(row++);
            // The title keys are numbered from zero: JoinFacebook is 10 and gives 0, JoinVkontakte
            // is 11 and gives 1.
            const int number = int(button) - int(Button::JoinFacebook);
            line.Show(platform, "UI_Social_JoinGame_Title_" + std::to_string(number), int(button));
            line.ShowButton("UI_Social_JoinGame_Text");
        }

    const bool isOnPortal = m_socialSettings->PlatformMoimirOrGCMail();   // where no other network can be linked
    std::vector<SocialPlatform> platforms;
    // Mail passes without asking Offers, so the list is never without it as long as Mail is among
    // the members. On the portal it is the only entry, which also means a single column.
    std::ranges::copy_if(Members<SocialPlatform>(), std::back_inserter(platforms),
        [&](SocialPlatform platform) { return platform == SocialPlatform::Mail || (!isOnPortal && Offers(platform)); });
    const bool hasReward = m_socialSettings->IsRewardOffered();
    const int columns = hasReward && platforms.size() > 1 ? 2 : 1;
    const float share = 1 / float(columns);
    for (int i = 0; i < int(platforms.size()); ++i)
    {
        // With three platforms in two columns, the lines start at 0, at 0.5 and, one row further,
        // at 0 again.
        const float left = float(i % columns) * share;
        ShowPlatform(AddLine(row + i / columns, left, left + share), platforms[size_t(i)]);
    }
    // Rounds up, so a half-filled row counts in full: three platforms in two columns give (3 + 2 -
    // 1) / 2 = 2 rows.
    row += (int(platforms.size()) + columns - 1) / columns;
    m_cars->SetActive(row == 1);
    // The height follows the row count, so three rows make 411.
    m_lines->SetSizeDelta({hasReward ? m_widthBesideReward : m_widthAlone, float(row) * socialRowStep});
}

ItemSocial& WndSocial::AddLine(int row, float left, float right)
{
    m_items.push_back(AddChild(m_lineTemplate, m_lines->Here()).As<ItemSocial>());
    LayoutRect& rect = m_items.back()->Rect();
    rect.SetAnchors({left, 1}, {right, 1});
    // The width is relative to the anchors, so a line is 10 narrower than its share of the row;
    // its height is 137 - 10 = 127.
    rect.SetSizeDelta({-socialLineGap, socialRowStep - socialLineGap});
    rect.SetAnchoredPosition({0, -float(row) * socialRowStep});
    return *m_items.back();
}
}
