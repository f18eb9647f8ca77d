#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class FriendToInviteList;

/// The sheet that lists the friends at VK who can be invited. It is seen from Fill until OK is clicked.
class FriendInviteListController final : public VNController
{
public:
    /// The one that was created last, or none.
    static engine::Ref<FriendInviteListController> Instance() { return *m_instance; }

    void Fill();
    void OnOkClick();

    void Fields(engine::FieldList& fields) override;
    void OnAwake() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Invite = 0,
        Ok = 1,
    };

    engine::Ref<engine::SceneObject> m_sheet;
    engine::Ref<FriendToInviteList> m_friendsToInvite;

    static inline engine::Global<engine::Ref<FriendInviteListController>> m_instance;
};
}
