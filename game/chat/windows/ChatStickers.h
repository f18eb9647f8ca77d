#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IChatControllerCommon;
class IUISmileKit;

/// The area with the stickers: a panel for each kit, an icon that chooses it, and a button that buys the shown one.
class ChatStickers final : public VNController
{
public:
    void AddKits();
    void ShowOwned();   // after a purchase
    bool OwnsShownKit() const { return Owns(m_shownKit); }

    void Fields(engine::FieldList& fields) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;
    struct Kit
    {
        engine::Ref<IUISmileKit> content;
        engine::Ref<KELController> panel;
        engine::Ref<KELController> icon;
    };

    engine::Ref<KELController> AddPanel(const IUISmileKit& kit);
    engine::Ref<KELController> AddIcon(const IUISmileKit& kit);
    void ShowKit(int id);
    bool Owns(int id) const;

    engine::Ref<VNController> m_kitButton;
    engine::Ref<engine::SceneObject> m_kitIconsParent;
    engine::Ref<engine::Template> m_kitIconTemplate;
    engine::Ref<engine::Template> m_kitPanelTemplate;
    engine::Ref<engine::Template> m_smileTemplate;

    engine::OrderedMap<int, Kit> m_kits;   // by id
    int m_shownKit = 0;

    engine::Injected<IChatControllerCommon> m_chatControllerCommon;
};
}
