/*
 * Checks the queue of posted work and the opening of web pages. Posted work waits for RunPosted,
 * which the tests call in place of a frame, and failures to open a page are reported through it
 * too. For the browser, a script named xdg-open is put first on PATH; it writes down what it was
 * given, and the test compares that.
 */
#include "engine/base/App.h"

#include "engine/base/Log.h"
#include "tests/WaitFor.h"

#include <fcntl.h>
#include <unistd.h>

using namespace engine;

TEST(App, RunsPostedWorkOfAllThreadsInOrder)
{
    App::Begin({});
    std::vector<int> done;
    App::Post([&] { App::Post([&] { done.push_back(3); }); });
    App::Post([&] { throw std::runtime_error("broken"); });
    // Joined at once, so this work is surely in the queue, behind the one that throws, which must
    // not hold it up.
    std::thread([&] { App::Post([&] { done.push_back(1); }); }).join();

    // Takes the error line of the broken work and does not pass it on.
    int handler = Log::AddHandler([](auto&, auto&) {});
    App::RunPosted();
    Log::RemoveHandler(handler);
    EXPECT_EQ(done, std::vector<int>{1});   // what is posted meanwhile waits for the next frame
    App::RunPosted();
    EXPECT_EQ(done, (std::vector<int>{1, 3}));
}

TEST(App, HandsTheBrowserOneArgumentAndNoShellAndTellsOfAFailure)
{
    namespace fs = std::filesystem;
    fs::path folder = fs::temp_directory_path() / ("browser-" + std::to_string(getpid()));
    fs::create_directories(folder);
    // Opened without O_CLOEXEC, so a child process inherits it unless the program prevents that.
    const int lock = ::open((folder / "running.lock").c_str(), O_CREAT | O_WRONLY, 0600);   // as ./play passes it on
    // Writes the number of arguments, the first argument and the number of inherited locks, each
    // with a bar after it. The file gets its final name only when complete, so the test can't read
    // half of it. An address with "missing" in it ends with status 3.
    std::ofstream(folder / "xdg-open") << "#!/bin/sh\nlocks=$(ls -l /proc/$$/fd | grep -c running.lock)\n"
                                       << "printf '%s|' \"$#\" \"$1\" \"$locks\" >'" << folder.string()
                                       << "/seen.part'\nmv '" << folder.string() << "/seen.part' '" << folder.string()
                                       << "/seen'\necho \"$1\" >&2\ncase $1 in *missing*) exit 3 ;; esac\n";
    fs::permissions(folder / "xdg-open", fs::perms::owner_all);
    std::string path = getenv("PATH");
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);

    App::Begin({});
    std::vector<std::string> failed;
    // The callback runs later, in RunPosted, so it keeps its own copy of the address.
    auto open = [&](const std::string& url) { App::OpenInBrowser(url, [&, url] { failed.push_back(url); }); };
    // Only web addresses may pass: "httpx" shows that beginning with http is not enough, and "-h"
    // would be read as an option.
    const std::vector<std::string> refused{"file:///etc/passwd", "javascript:alert(1)", "-h", "", "httpx://a"};
    int handler = Log::AddHandler([](auto&, auto&) {});
    std::ranges::for_each(refused, open);
    App::RunPosted();
    EXPECT_EQ(failed, refused);

    failed.clear();
    testing::internal::CaptureStderr();
    open("http://missing-browser.example");   // xdg-open itself is there, and ends with its status for that
    WaitFor([&] { return !failed.empty(); }, App::RunPosted);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << "others may read what the game prints";
    EXPECT_EQ(failed, std::vector<std::string>{"http://missing-browser.example"});
    Log::RemoveHandler(handler);
    // Left by the first page; the wait below would end at once on it.
    fs::remove(folder / "seen");

    // A shell would split this at the blank and the semicolon and fill in $HOME. The scheme counts
    // in capitals too.
    open("HTTPS://a.example/?q=a b;touch $HOME");
    WaitFor([&] { return fs::exists(folder / "seen"); }, App::RunPosted);
    EXPECT_EQ(failed.size(), 1);
    std::string seen;
    std::getline(std::ifstream(folder / "seen"), seen);
    EXPECT_EQ(seen, "1|HTTPS://a.example/?q=a b;touch $HOME|0|") << "the last number is that of inherited locks";
    close(lock);
    setenv("PATH", path.c_str(), 1);
    fs::remove_all(folder);
}

TEST(App, OpensNoThousandsOfPages)
{
    const std::string path = getenv("PATH");
    setenv("PATH", "/nowhere", 1);   // where every page fails
    App::Begin({});
    int handler = Log::AddHandler([](auto&, auto&) {});
    int tried = 0;
    for (int i = 0; i < 1000; ++i)
        App::OpenInBrowser("https://a.example", [&] { ++tried; });
    App::RunPosted();
    // Of 1000 calls in one frame, 20 are tried and report their failure.
    EXPECT_EQ(tried, 20);
    Log::RemoveHandler(handler);
    setenv("PATH", path.c_str(), 1);
}
