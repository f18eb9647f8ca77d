#include "tests/game/random/PlayRecord.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/objects/LiveObjects.h"
#include "engine/base/text/Text.h"
#include "game/interfaces/ui/KELWindow.h"

#include <iostream>
#include <malloc.h>
#include <sanitizer/allocator_interface.h>

using namespace engine;
using namespace KV;

namespace
{
size_t BytesOnHeap()
{
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}
}

void PlayRecord::Note(double seconds, const std::string& press)
{
    constexpr size_t keptPresses = 25;
    m_lastPresses.push_back(Format("{0,9:F2} s  {1}", seconds, press));
    m_file << m_lastPresses.back() << std::endl;
    if (m_lastPresses.size() > keptPresses)
        m_lastPresses.pop_front();
    ++m_presses;
}

std::string PlayRecord::LastPresses() const { return Join({m_lastPresses.begin(), m_lastPresses.end()}, "\n"); }

void PlayRecord::Measure(double seconds)
{
    constexpr double megabyte = 1 << 20;
    m_memory[int(seconds / 3600) + 1].push_back(
        {LiveObjects(), double(BytesOnHeap()) / megabyte, double(App::UsedMemory())});
}

PlayRecord::Memory PlayRecord::Median(std::vector<Memory> samples)
{
    const auto middle = [&](auto figure) {
        std::ranges::sort(samples, {}, figure);
        return samples[samples.size() / 2].*figure;
    };
    return {middle(&Memory::objects), middle(&Memory::heap), middle(&Memory::resident)};
}

void PlayRecord::PrintHour(int hour) const
{
    const Memory memory = m_memory.contains(hour) ? Median(m_memory.at(hour)) : Memory();
    std::cout << Format("hour {0,2}: {1} live objects, {2:F1} MB heap, {3:F0} MB resident; so far {4} presses, "
                        "{5} battles of {6:F0} minutes in all, {7} server restarts, {8} game starts",
                     hour, memory.objects, memory.heap, memory.resident, m_presses, battles, battleSeconds / 60,
                     serverRestarts, gameStarts)
              << std::endl;
}

void PlayRecord::ExpectNoGrowthSince(int hour) const
{
    constexpr double tolerance = 1.1;   // the player gains cars, goods and chat lines
    const auto earlier = m_memory.lower_bound(hour);
    if (earlier == m_memory.end())
        return;
    const Memory first = Median(earlier->second), last = Median(m_memory.rbegin()->second);
    EXPECT_LE(last.objects, double(first.objects) * tolerance) << "since hour " << earlier->first;
    EXPECT_LE(last.heap, first.heap * tolerance) << "since hour " << earlier->first;
}

void PlayRecord::PrintSummary() const
{
    std::vector<std::string> reached, missed;
    for (KELWindow window : Members<KELWindow>())
        if (window != KELWindow::None)
            (windows.contains(window) ? reached : missed).push_back(NameOf(window));
    std::cout << reached.size() << " windows reached: " << Join(reached, " ") << "\n"
              << missed.size() << " not reached: " << Join(missed, " ") << "\n";
    for (const auto& [text, count] : expectedErrors)
        std::cout << count << " expected error lines: " << text << "\n";
}
