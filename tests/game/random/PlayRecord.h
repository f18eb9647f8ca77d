#pragma once

#include "game/interfaces/ui/KELWindow.h"

#include <deque>

/// What a random run has done and seen: its presses, the windows, the battles and the memory of each hour.
class PlayRecord
{
public:
    /// All presses also go into this file, which a crash leaves behind.
    explicit PlayRecord(const std::filesystem::path& file) : m_file(file) {}

    void Note(double seconds, const std::string& press);
    std::string LastPresses() const;

    /// Measures memory. Call it in comparable situations; each hour's figures are the medians.
    void Measure(double seconds);
    /// Prints the figures of the hour that has ended.
    void PrintHour(int hour) const;
    /// Fails the test if the last hour needed clearly more memory than the earlier one.
    void ExpectNoGrowthSince(int hour) const;
    void PrintSummary() const;

    std::set<KV::KELWindow> windows;
    std::map<std::string, int> expectedErrors;
    int battles = 0, serverRestarts = 0, gameStarts = 0;
    double battleSeconds = 0;

private:
    struct Memory
    {
        int64_t objects = 0;
        double heap = 0;   // MB in use
        double resident = 0;   // MB
    };

    static Memory Median(std::vector<Memory> samples);

    std::ofstream m_file;
    std::deque<std::string> m_lastPresses;
    int m_presses = 0;
    std::map<int, std::vector<Memory>> m_memory;   // by hour, from 1
};
