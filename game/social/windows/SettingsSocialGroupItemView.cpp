/*
 * Shows a group's name and one of two blocks, depending on membership: the one for joining or the
 * one for visiting. Initialize must come first, since the click handlers use the group it stores.
 * Joining ends in the group's Joined event, which switches the blocks; visiting opens the group's
 * address.
 */
#include "game/social/windows/SettingsSocialGroupItemView.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/social/hub/SocialNetworkGroup.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsSocialGroupItemView)

void SettingsSocialGroupItemView::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("joinGroupRoot", m_joinGroupRoot)("linkGroupRoot", m_linkGroupRoot);
}

void SettingsSocialGroupItemView::Initialize(const Ref<SocialNetworkGroup>& group)
{
    m_group = group;
    View().SetPlainWidget("Name", group->Info().Name);
    ShowMembership(group->IsMember());
}

void SettingsSocialGroupItemView::OnChildClick(const KELViewEventArgs& e)
{
    if (e.IndexAs<Button>() == Button::Join)
        JoinGroupButtonClick();
    else
        LinkButtonClick();
}

void SettingsSocialGroupItemView::JoinGroupButtonClick()
{
    // The handler is added before Join, so an answer given during that very call is not missed.
    m_group->Joined.Add(Bind<&SettingsSocialGroupItemView::OnJoined>(this));
    m_group->Join();
}

void SettingsSocialGroupItemView::LinkButtonClick() { Http::Manager::OpenDirectURL(m_group->Info().Url); }

void SettingsSocialGroupItemView::OnJoined(std::string groupId)
{
    // One answer is enough, so the line stops listening once it has switched to the visiting
    // block.
    m_group->Joined.Remove(Bind<&SettingsSocialGroupItemView::OnJoined>(this));
    ShowMembership(true);
}

void SettingsSocialGroupItemView::ShowMembership(bool isMember)
{
    m_joinGroupRoot->SetActive(!isMember);
    m_linkGroupRoot->SetActive(isMember);
}
}
