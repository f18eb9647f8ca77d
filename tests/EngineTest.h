#pragma once

#include "engine/program/Program.h"
#include "engine/scene/World.h"

#include <filesystem>

/// A program without a window, whose clock the test moves. Error lines that the test does not expect fail it.
class EngineTest : public testing::Test
{
protected:
    EngineTest();
    ~EngineTest() override;

    /// Files of this test's own content folder; call it before Start.
    void Write(const std::string& path, const std::string& text);
    /// Without it the program starts at the first use of Run or in SetUp of a subclass.
    engine::Program& Start(engine::Setup setup = {}, std::vector<std::string> options = {});
    void Stop() { m_program.reset(); }
    void Run(double seconds, double frame = 0.02);
    void Frame(double seconds = 0.02) { Start().Frame(seconds); }

    /// The next error line that holds this text is right; one that never comes fails the test.
    void Expect(const std::string& error) { m_expected.push_back(error); }

    std::filesystem::path folder;   // for this test alone; removed at its end
    std::string content;   // the content folder, this test's own unless set before Start

private:
    std::unique_ptr<engine::Program> m_program;
    std::vector<std::string> m_expected;
    int m_logHandler;
};
