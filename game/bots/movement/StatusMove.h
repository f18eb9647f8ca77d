#pragma once

#include "engine/base/Format.h"

namespace Navigation
{
/// What a mover reports to the movement logic in each frame.
struct StatusMove
{
    std::vector<engine::Vec3> Sections;   // the end point of each
    std::vector<engine::Vec3> CurrentPath;   // the points of the current section
    engine::Vec3 CurrentWaypoint;
    engine::Vec3 PrevWaypoint;
    int IndexSection = 0;
    int IndexPoint = 0;
    bool RecalculatedGlobalPath = false;   // these three: since the last report
    bool RecalculatedSectorPath = false;
    bool TakedNewWaypoint = false;
    engine::Vec3 UnitTargetDirection;

    StatusMove Clone() const { return *this; }
    std::string ToString() const
    {
        return engine::Format("Sections: {0}\nIndexSection: {1}\nIndexPoint: {2}\nRecalculatedGlobalPath: {3}\n"
                              "RecalculatedSectorPath: {4}\nCurrentPath: {5}\nCurrentWaypoint: {6}\nPrevWaypoint: {7}\n"
                              "TakedNewWaypoint: {8}\nUnitTargetDirection: {9}",
            int(Sections.size()), IndexSection, IndexPoint, RecalculatedGlobalPath, RecalculatedSectorPath,
            int(CurrentPath.size()), CurrentWaypoint, PrevWaypoint, TakedNewWaypoint, UnitTargetDirection);
    }
};
}
