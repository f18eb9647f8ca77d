/*
 * Starts a server process with fresh files, hands out clients and raw connections to it, and turns
 * measured times into counters. The constructor prepares limits, folder and key before it starts
 * the process. A benchmark may change Options later, but the change takes effect at the next
 * Restart.
 */
#pragma once

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "server/Settings.h"
#include "tests/server/RawConnection.h"
#include "tests/server/ServerProcess.h"
#include "tests/server/TestClient.h"

/// A server under load, in a process of its own on this machine, so that its memory can be read.
class LoadedServer
{
public:
    using Clock = std::chrono::steady_clock;

    LoadedServer()
    {
        // Raises the soft limit of open files to the hard one, since the tests open thousands of
        // sockets. The server's process inherits the limit, so this comes before its start.
        rlimit files{};
        getrlimit(RLIMIT_NOFILE, &files);
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
        std::filesystem::remove_all(m_folder);
        // Read from the same settings file that the server is given, so that clients hold the
        // server's own key.
        m_key = server::ReadSettings(Options.Settings)["signingKey"].Text();
        Restart();
    }
    ~LoadedServer()
    {
        // The process must end before its database and settings are deleted.
        m_process.reset();
        std::filesystem::remove_all(m_folder);
    }

    // The old process ends before the new one opens the same database. The address may change, so
    // existing clients have to connect again.
    void Restart()
    {
        m_process.reset();
        m_process.emplace(Options);
    }
    const std::string& Url() const { return m_process->Url(); }
    TestClient NewClient() const { return TestClient(m_process->Url(), m_key); }
    RawConnection ConnectHttp() const { return RawConnection(RawConnection::PortOf(m_process->Url())); }
    RawConnection ConnectRooms() const { return RawConnection(m_process->RoomsPort()); }

    // VmHWM is Linux's peak of resident memory in kB: 204800 gives 200. It belongs to the current
    // process, so a Restart begins anew. The result is 0 when the entry isn't found.
    double PeakMebibytes() const
    {
        std::ifstream status("/proc/" + std::to_string(m_process->Id()) + "/status");
        std::string word;
        while (status >> word && word != "VmHWM:")
        {
        }
        double kibibytes = 0;
        status >> kibibytes;
        return kibibytes / 1024;
    }

    static double MillisecondsSince(Clock::time_point begin)
    {
        return std::chrono::duration<double, std::milli>(Clock::now() - begin).count();
    }
    static double Milliseconds(const std::function<void()>& work)
    {
        const auto begin = Clock::now();
        work();
        return MillisecondsSince(begin);
    }
    // Takes a copy to sort. With 200 times the median is at index 100 and p99 at 198, while a
    // single time serves for each figure.
    static void Report(benchmark::State& state, std::vector<double> milliseconds)
    {
        if (milliseconds.empty())
            return state.SkipWithError("nothing arrived");
        std::ranges::sort(milliseconds);
        state.counters["count"] = double(milliseconds.size());
        state.counters["median_ms"] = milliseconds[milliseconds.size() / 2];
        state.counters["p99_ms"] = milliseconds[milliseconds.size() * 99 / 100];
        state.counters["worst_ms"] = milliseconds.back();
    }

private:
    // Not in the system's folder for temporary files, which may lie in memory.
    const std::filesystem::path m_folder = std::filesystem::absolute("build/bench-load");
    std::string m_key;
    std::optional<ServerProcess> m_process;

public:
    // Its initializers use m_folder, which therefore has to be declared earlier.
    server::ServerOptions Options{
        .Port = 0, .Settings = m_folder / "settings.json", .Database = m_folder / "server.db", .ReadyPlayers = true};
};

/// A load test runs once and reports counters.
#define LOAD_BENCHMARK(function) BENCHMARK(function)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1)
