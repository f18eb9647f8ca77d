#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/IUISmile.h"
#include "game/interfaces/chat/IUISmileKit.h"
#include "game/interfaces/data/link/Status.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// One sticker. A chat line that consists of its sprite's name shows it.
class Smile final : public engine::Object, public virtual IUISmile
{
public:
    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    const std::string& Icon() const { return m_icon; }
    engine::Ref<engine::Sprite> Sprite() const override;
    KV::Status Status() const override { return KV::Status::Unlocked; }
    void Clear() override {}

    void Fields(engine::FieldList& fields);

private:
    std::string m_name;
    int m_id = 0;
    std::string m_icon;
};

/// Stickers that are sold together. The name is the server's product code and the key of the kit's title.
class SmileKit final : public engine::Object, public virtual IUISmileKit
{
public:
    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    engine::Ref<engine::Sprite> Sprite() const override;
    KV::Status Status() const override { return m_isOwned ? Status::Bought : m_status; }
    void SetOwned(bool isOwned) { m_isOwned = isOwned; }
    std::vector<engine::Ref<IUISmile>> Items() const override;
    bool Has(const std::string& icon) const { return std::ranges::count(m_items, icon, &Smile::Icon) > 0; }
    engine::Ref<CurrencyValue> Price() const override { return m_price.Clone(); }
    void SetPrice(const CurrencyValue& price) { m_price = price; }
    void Clear() override;

    void Fields(engine::FieldList& fields);

private:
    std::string m_name;
    int m_id = 0;   // the kit's position in the table
    std::vector<Smile> m_items;
    CurrencyValue m_price;
    std::string m_icon;
    KV::Status m_status = KV::Status::Bought;   // as long as the player doesn't own it. Bought: free; Locked: not shown
    bool m_isOwned = false;
};
}
