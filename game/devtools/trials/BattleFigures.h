#pragma once

#include "engine/base/maths/Math.h"

namespace KV::Trials
{
/// Whether this is one of the two error lines that bots log in any battle: a state was asked for a state that it
/// doesn't lead to, or a detour found no path. The second is counted among the failed path queries.
inline bool IsRoutineBotError(std::string_view line)
{
    return line.starts_with("default ") || line.starts_with("Не удалось расчитать путь из точки");
}

/// What was measured in one battle. Times are in seconds; those without a subject are sums over all living bots.
struct BattleFigures
{
    struct StuckCase
    {
        engine::Vec3 place;
        float seconds = 0;
        bool isAtCar = false;   // not at scenery
        std::string state;   // of the bot when it got stuck
    };

    struct Thinking
    {
        float cpu = 0;
        const char* mainWork = "";   // the name of the frame's longest scope
    };

    int seed = 0;
    bool hasEnded = false;
    float duration = 0;
    bool ranOutOfTime = false;
    int winner = -1;   // a team, or -1
    std::vector<std::string> errors;   // unexpected error lines
    int badPoses = 0;   // frames in which a position was not a number

    float livingTime = 0;
    float orbitingTime = 0;
    float pausedTime = 0;
    float speedShareTime = 0;   // each second weighted with the share of top speed
    std::vector<StuckCase> stuckCases;
    int pathQueries = 0;
    int failedPathQueries = 0;
    int rescues = 0;

    std::optional<float> firstHit;
    int kills = 0;
    int victimsHealth = 0;   // the full hit points of the destroyed cars
    int edgeDeaths = 0;
    std::vector<float> lives;   // of the bots' cars that were destroyed
    int bots = 0;
    int botsWithHits = 0;
    int botDamage = 0;
    int playerDamage = 0;
    int playerKills = 0;
    float playerTime = 0;   // that the player drove
    int64_t playerSilver = 0;   // that the server has paid him, less the supplies that it has bought again
    int shots = 0;
    int hits = 0;   // shells that struck an enemy

    bool captureBegun = false;
    bool captureFinished = false;
    std::map<std::string, float> stateTimes;
    std::map<int, int> consumablesUsed;   // by id
    std::map<std::string, int> bonusesTaken;   // by kind

    double battleCpu = 0;   // of the main thread
    double thinkingCpu = 0;   // of one run
    std::vector<Thinking> thinking;   // in each frame
    int runs = 1;   // of this seed
    int differingRuns = 0;
    float longestReading = 0;   // of thinking in a frame of any run, with the machine's own stalls

    std::vector<engine::Vec3> track;   // where the bots were, five times a second

    /// Takes in another run of the same seed. The same frame does the same work there, so its shorter time is kept: a
    /// virtual machine charges the stalls of its host to whatever runs, even on the thread's CPU clock.
    void AddRun(const BattleFigures& again);
    Thinking LongestThinking() const;
    /// Equal for two battles that went the same way.
    std::string Fingerprint() const;
};
}
