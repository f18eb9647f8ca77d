#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIPlayer;

/// The two background colours of a player's row.
struct PlayerTypeColor
{
    engine::Colour Left;
    engine::Colour Right;

    void Fields(engine::FieldList& fields);
};

/// One player of a battle: a row of the result, or a place of a team in the unit selection.
class ItemBattlePlayer final : public VNController
{
public:
    engine::Ref<IUIPlayer> Player() const { return m_player; }
    /// Stores the player without showing him.
    void SetPlayer(const engine::Ref<IUIPlayer>& player) { m_player = player; }
    int Team() const;   // -1 without a player
    int PlayerId() const;   // -1 without a player
    bool IsMe() const;

    void UpdateUI(engine::Ref<IUIPlayer> player);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;

private:
    enum Relation : size_t
    {
        Ally,
        Enemy,
        Me,
    };

    void ShowColours();

    std::vector<PlayerTypeColor> m_colors;   // by Relation
    engine::Ref<IUIPlayer> m_player;
};
}
