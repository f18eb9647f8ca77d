#include "engine/base/App.h"

#include "engine/base/Log.h"
#include "tests/WaitFor.h"

using namespace engine;

TEST(App, RunsPostedWorkOfAllThreadsInOrder)
{
    App::Begin({});
    std::vector<int> done;
    App::Post([&] { App::Post([&] { done.push_back(3); }); });
    App::Post([&] { throw std::runtime_error("broken"); });
    std::thread([&] { App::Post([&] { done.push_back(1); }); }).join();

    int handler = Log::AddHandler([](auto&, auto&) {});
    App::RunPosted();
    Log::RemoveHandler(handler);
    EXPECT_EQ(done, std::vector<int>{1});   // what is posted meanwhile waits for the next frame
    App::RunPosted();
    EXPECT_EQ(done, (std::vector<int>{1, 3}));
}

TEST(App, HandsTheBrowserOneArgumentAndNoShell)
{
    namespace fs = std::filesystem;
    fs::path folder = fs::temp_directory_path() / ("browser-" + std::to_string(getpid()));
    fs::create_directories(folder);
    std::ofstream(folder / "xdg-open") << "#!/bin/sh\nprintf '%s|' \"$#\" \"$1\" >'" << folder.string()
                                       << "/seen.part'\nmv '" << folder.string() << "/seen.part' '" << folder.string()
                                       << "/seen'\n";
    fs::permissions(folder / "xdg-open", fs::perms::owner_all);
    std::string path = getenv("PATH");
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);

    int handler = Log::AddHandler([](auto&, auto&) {});
    for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "-h", "", "httpx://a"})
        EXPECT_FALSE(App::OpenInBrowser(url)) << url;
    Log::RemoveHandler(handler);
    EXPECT_TRUE(App::OpenInBrowser("HTTPS://a.example/?q=a b;touch $HOME"));

    WaitFor([&] { return fs::exists(folder / "seen"); }, [] {});
    std::string seen;
    std::getline(std::ifstream(folder / "seen"), seen);
    EXPECT_EQ(seen, "1|HTTPS://a.example/?q=a b;touch $HOME|");
    setenv("PATH", path.c_str(), 1);
    fs::remove_all(folder);
}
