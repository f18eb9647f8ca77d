#pragma once

#include "game/interfaces/chat/IUIChatItem.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// One row of a chat panel: a line of text, a sticker or a date.
class ItemChat final : public VNController
{
public:
    IUIChatItem& Content() const { return *m_content; }
    bool ShowsSticker() const;

    /// Each of the two fills the row and returns the height that it takes in the list.
    int ShowDate(const engine::Ref<IUIChatItem>& content, int interval);
    int ShowMessage(const engine::Ref<IUIChatItem>& content, int interval, int stickerSize);
    void ShowFriendship(bool isFriend);
    /// Tints the bubble and lets it fade back.
    void Flash(engine::Colour colour);

    void Fields(engine::FieldList& fields) override;

private:
    void ShowPlayer();
    int ShowSticker(int stickerSize);
    int ShowText(int interval);
    void ShowColours();

    engine::Ref<VNController> m_sticker;   // a date row has none
    engine::Ref<IUIChatItem> m_content;
};
}
