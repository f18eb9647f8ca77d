#pragma once

#include "game/devtools/trials/BattleFigures.h"

namespace KV::Trials
{
/// A map from above, north up: the navigation mesh in light grey, the bots' tracks in blue, and a red disc for each
/// time that one got stuck, larger the longer it stayed.
class TrackPicture
{
public:
    /// Takes the navigation mesh of the active scene.
    TrackPicture();

    void Add(const BattleFigures& battle);
    std::string Png() const;

private:
    static constexpr int size = 900;   // pixels
    static constexpr float pixelsPerMetre = 5;

    static std::optional<size_t> PixelAt(engine::Vec3 point);

    std::vector<bool> m_isOnMesh = std::vector<bool>(size * size);
    std::vector<int> m_visits = std::vector<int>(size * size);
    std::vector<int> m_stuck = std::vector<int>(size * size);
};
}
