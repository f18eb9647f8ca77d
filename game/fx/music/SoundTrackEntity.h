/*
 * Describes one piece of music as an asset: its clip, where it belongs and how long it fades.
 * Getters expose the conditions to the code that picks a track, while playback works on a source
 * passed in, so the entity holds no playback state.
 */
#pragma once

#include "engine/resources/Asset.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/fx/ISoundTrackEntity.h"

namespace KV
{
/// Where a piece of music plays.
ENGINE_ENUM(MusicPlacement, None = 0, Map = 1, Loading = 2, BattleResult = 3, Hangar = 4)

class SoundTrackEntity final : public engine::Asset, public virtual ISoundTrackEntity
{
public:
    void Fields(engine::FieldList& fields) override;

    int ID() const override { return m_id; }
    std::string Name() const override { return AssetName; }
    // The method hides the enum's name within the class, so the type needs KV:: in front.
    KV::MusicPlacement MusicPlacement() const override { return m_placement; }
    BattleResult Result() const override { return m_battleResult; }
    const std::vector<int>& MapID() const override { return m_mapID; }
    float FadeIn() const override { return m_fadeIn; }
    float FadeOut() const override { return m_fadeOut; }

    // "a/b/theme" becomes "theme". Without a slash, npos + 1 wraps to 0 and nothing is erased.
    void Init() override;
    void Play(engine::SoundSource& source, bool log) override;
    void Stop(engine::SoundSource& source) override;

private:
    int m_id = 0;
    std::string m_clipName;   // in the bundle "sounds/music"
    KV::MusicPlacement m_placement = KV::MusicPlacement::None;
    KV::BattleResult m_battleResult = KV::BattleResult::None;   // that it belongs to
    std::vector<int> m_mapID;   // empty: every map
    float m_fadeIn = 0;   // seconds
    float m_fadeOut = 0;
};
}
