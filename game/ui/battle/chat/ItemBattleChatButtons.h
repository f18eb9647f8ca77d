#pragma once

#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// One quick phrase. It is highlighted under the pointer.
class ItemChatBattle final : public VNController
{
public:
    void Send() const;

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void OnViewMouseIn() override;
    void OnViewMouseOut() override;

private:
    ChatMessage m_chatByttonName = ChatMessage::TextMessage;
    std::string m_testMessage;   // a text key, so that every player reads it in their own language
};

/// The panel of quick phrases. Its window closes it after each click, and then it destroys itself.
class ItemBattleChatButtons final : public VNController
{
public:
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewOpen() override;
    void OnViewClose() override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
};
}
