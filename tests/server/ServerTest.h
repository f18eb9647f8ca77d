#pragma once

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/books/Calendar.h"
#include "tests/server/TestClient.h"

/// A real server on a free port, with a folder and a clock of its own.
class ServerTest : public testing::Test
{
protected:
    ServerTest();
    ~ServerTest() override;

    void Start();
    /// Changes one of the server's tables, "options" or "rules", for this test. Before Start().
    void EditTable(const std::string& name, const std::function<void(engine::Json&)>& edit);
    TestClient NewClient() const;
    /// What the server has logged so far.
    std::string Log();

    static constexpr const char* MidnightZone = "<+04>-4";   // a zone in which the game's days end at midnight, UTC
    static constexpr server::Calendar calendar{4 * server::Hour};   // of that zone, in which tests begin

    std::filesystem::path folder;
    server::ServerOptions options;
    std::atomic<int64_t> now = 1'790'000'000;   // a Monday in September 2026, 14:13 UTC
    std::atomic<int64_t> clockError = 0;   // seconds that the machine's clock is wrong
    std::unique_ptr<server::GameServer> gameServer;

private:
    std::string m_log;
    int m_logHandler = 0;
};
