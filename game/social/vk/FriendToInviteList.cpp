/*
 * Keeps the rows of the invitation list, from their creation out of a template to their removal.
 * Add and CreateItem only append, so Reposition must follow once the rows are complete.
 */
#include "game/social/vk/FriendToInviteList.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/LayoutRect.h"
#include "game/social/vk/FriendToInvite.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FriendToInviteList)

void FriendToInviteList::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("itemTemplate", m_itemTemplate)("gap", m_gap);
}

FriendToInvite& FriendToInviteList::CreateItem()
{
    m_list.push_back(Here().TheServices().Create(m_itemTemplate, {.parent = Here()})->Get<FriendToInvite>());
    return *m_list.back();
}

void FriendToInviteList::Add(const Vkontakte::VkUser& user) { CreateItem().Init(user); }

void FriendToInviteList::Clear()
{
    // The member is emptied before the first row is destroyed, so it holds no row that is on its
    // way out.
    for (const Ref<FriendToInvite>& item : std::exchange(m_list, {}))
        Destroy(item->Here());
}

void FriendToInviteList::Reposition()
{
    float depth = 0;
    for (const Ref<FriendToInvite>& item : m_list)
    {
        item->Rect().SetAnchoredPosition({0, -depth});
        // Three rows of 40 with a gap of 8 lie at 0, -48 and -96, and the rectangle becomes 144
        // high, as a gap follows the last row too.
        depth += item->ItemHeight() + m_gap;
    }
    LayoutRect& rect = LayoutRect::Of(Here());
    rect.SetSizeDelta({rect.SizeDelta().x, depth});
}
}
