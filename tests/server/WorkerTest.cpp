#include "server/Worker.h"

#include <future>

#include <gtest/gtest.h>

TEST(Worker, ServesClientsInTurnsSoThatNobodyWaitsForAnothersMany)
{
    std::string order;
    {
        std::promise<void> begin;
        server::Worker worker;
        worker.Add([&] { begin.get_future().wait(); });
        for (const char* job : {"a1", "a2", "a3", "a4", "b1", "b2", "c1"})
            worker.Add([&order, job] { order.append(job) += ' '; }, std::string(1, *job));
        EXPECT_EQ(worker.Waiting("a"), 4u);
        EXPECT_EQ(worker.Waiting("d"), 0u) << "others' jobs count against nobody";
        begin.set_value();
    }
    EXPECT_EQ(order, "a1 b1 c1 a2 b2 a3 a4 ");
}
