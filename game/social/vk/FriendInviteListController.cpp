/*
 * Shows and hides the sheet of VK friends who can be invited. Fill switches the sheet on and
 * rebuilds its rows from the list that VkMobile holds, and the OK button empties and hides it
 * again.
 */
#include "game/social/vk/FriendInviteListController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/social/vk/FriendToInviteList.h"
#include "game/social/vk/VkMobile.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FriendInviteListController)

void FriendInviteListController::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("sheet", m_sheet)("friendsToInvite", m_friendsToInvite);
}

void FriendInviteListController::OnAwake()
{
    VNController::OnAwake();
    m_instance = Ref<FriendInviteListController>(this);
}

void FriendInviteListController::Fill()
{
    m_sheet->SetActive(true);
    // A second Fill without a click on OK in between would otherwise list friends twice.
    m_friendsToInvite->Clear();
    for (const Vkontakte::VkUser& user : VkMobile::FriendsToInvite())
        m_friendsToInvite->Add(user);
    // Comes after the last Add, because a row's place depends on the heights of those above it.
    m_friendsToInvite->Reposition();
}

void FriendInviteListController::OnOkClick()
{
    m_friendsToInvite->Clear();
    m_sheet->SetActive(false);
}

void FriendInviteListController::OnChildClick(const KELViewEventArgs& e)
{
    if (e.IndexAs<Button>() == Button::Ok)
        OnOkClick();
}
}
