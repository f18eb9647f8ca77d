/*
 * Gives each test a temporary folder and a program without a window, whose frames the test steps
 * itself. The constructor makes the folder and starts listening to the log; Start creates the
 * program once, and Run and Frame reach it through Start. Error lines are matched against the
 * expected texts, and the destructor fails the test for those left over.
 */
#include "tests/EngineTest.h"

#include "engine/base/Log.h"

#include <fstream>
#include <unistd.h>

using namespace engine;

EngineTest::EngineTest()
{
    std::string name = "dustline-test-" + std::to_string(getpid()) + "-" +
        testing::UnitTest::GetInstance()->current_test_info()->name();
    // Names of parameterised tests hold slashes, which would split the folder's name into nested
    // folders.
    std::ranges::replace(name, '/', '-');
    folder = std::filesystem::temp_directory_path() / name;
    std::filesystem::create_directories(folder / "content");
    content = folder / "content";

    m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
        if (line.kind != LogKind::Error)
            return;
        auto expected = std::ranges::find_if(
            m_expected, [&](const std::string& text) { return line.text.find(text) != std::string::npos; });
        // One line uses up one expected text, so an error that comes twice must be expected twice.
        if (expected != m_expected.end())
            m_expected.erase(expected);
        else
            ADD_FAILURE() << "error line: " << line.text << "\n" << line.stack;
    });
}

EngineTest::~EngineTest()
{
    // The program ends while the handler is still there, so errors it logs on its way out count
    // too.
    m_program.reset();
    Log::RemoveHandler(m_logHandler);
    for (const std::string& text : m_expected)
        ADD_FAILURE() << "this error line never came: " << text;
    std::filesystem::remove_all(folder);
}

void EngineTest::Write(const std::string& path, const std::string& text)
{
    std::filesystem::path file = std::filesystem::path(content) / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
}

Program& EngineTest::Start(engine::Setup setup, std::vector<std::string> options)
{
    if (!m_program)
    {
        if (setup.Name.empty())
            setup.Name = "test";
        options.insert(options.begin(), {"--headless", "--content", content, "--data", (folder / "data").string()});
        m_program = std::make_unique<Program>(setup, options);
    }
    return *m_program;
}

void EngineTest::Run(double seconds, double frame)
{
    // Adding 0.5 rounds to the nearest count: 0.8 s at 0.02 s are 40 frames, even if the division
    // falls just short.
    for (int frames = int(seconds / frame + 0.5); frames > 0; --frames)
        Frame(frame);
}
