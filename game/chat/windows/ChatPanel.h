#pragma once

#include "game/chat/windows/ItemChat.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/chat/ChatTab.h"
#include "game/interfaces/chat/IUIChat.h"

namespace engine
{
class ScrollView;
}

namespace KV
{
/// The scrolling list of one chat tab, with the newest row on top.
class ChatPanel final : public VNController, public virtual ISubscriber
{
public:
    /// Binds the panel to a room and shows it. A clan room that the player can't use shows its error instead.
    /// `lockr` has no effect.
    void SetChat(const engine::Ref<IUIChat>& chat, ChatTab tab, bool lockr = false);
    void AddMessage(const engine::Ref<IUIChatItem>& message);
    void Remake();   // builds the rows anew from the room
    /// Rebuilds the panel if the player has joined or left a clan since it was filled. Returns whether he has.
    bool FollowAccess();

    ChatTab Tab() const { return m_tab; }
    void SetStickerSize(int size) { m_stickerSize = size; }
    void SetScrollable(bool scrollable);
    void ScrollToTop();

    std::string Description() const override { return "[ChatPanel] " + Here().Name; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Fields(engine::FieldList& fields) override;
    void OnAwake() override;
    void Init() override;
    void StepDestroy() override;

private:
    bool IsLockedOut() const;
    void ShowError();
    void ShowRows();
    void AddMessages(const std::vector<engine::Ref<IUIChatItem>>& messages);
    bool FollowsNewRows() const;

    int m_maximumItems = 50;   // taken from one batch
    int m_interval = 120;   // the height of an ordinary row
    int m_stickerSize = 280;
    engine::Ref<VNController> m_content;
    engine::Ref<VNController> m_scrollBar;
    engine::Ref<VNController> m_button;   // shows the room's error and leads to a clan
    engine::Ref<engine::Template> m_itemTemplate;
    engine::Ref<engine::Template> m_itemTemplateDateSeparator;

    engine::Ref<engine::ScrollView> m_scroll;
    engine::Ref<IUIChat> m_chat;
    ChatTab m_tab = ChatTab::Unspecified;
    std::vector<engine::Ref<ItemChat>> m_items;   // oldest first
    int m_size = 0;   // the height of all rows
    bool m_showsError = false;
    bool m_loadingHistory = true;   // until the first batch is shown
};
}
