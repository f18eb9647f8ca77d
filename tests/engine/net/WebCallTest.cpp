#include "tests/WaitFor.h"
#include "tests/engine/net/WebServer.h"

#include <unistd.h>

using namespace engine;

namespace
{
template<class Test> void MoveUntil(Test test) { ASSERT_TRUE(WaitFor(test, MoveWebCalls)); }

struct WebCallTest : testing::Test
{
    WebServer server;

    WebCall Begin(WebRequest request)
    {
        request.Url = server.url + request.Url;
        return Send(std::move(request));
    }
    void Finish(const WebCall& call)
    {
        MoveUntil([&] { return call.IsDone(); });
    }
};
}

TEST_F(WebCallTest, SendsTheBodyAsItIsAndReadsTheAnswer)
{
    std::string body = EncodeForm({{"name", "Вася & Co"}, {"a", "1"}, {"a", "2"}});
    EXPECT_EQ(body, "name=%D0%92%D0%B0%D1%81%D1%8F%20%26%20Co&a=1&a=2");
    body += '\0';
    WebCall call = Begin({"POST", "/player", {{"X-SIGNATURE", "abc"}}, body, ""});
    EXPECT_EQ(call.Status(), -1);
    EXPECT_FALSE(call.AnswerHeaders());

    std::string request = server.Take();
    EXPECT_TRUE(request.starts_with("POST /player HTTP/1.1\r\n")) << request;
    EXPECT_TRUE(request.find("X-SIGNATURE: abc\r\n") != std::string::npos) << request;
    EXPECT_TRUE(request.ends_with("\r\n\r\n" + body)) << request;

    server.Answer(0, "HTTP/1.1 503 Under repair\r\nX-signature:  def \r\nContent-Length: 4\r\n\r\nbusy");
    Finish(call);
    EXPECT_EQ(call.TransportError(), "");   // an error status is an answer
    EXPECT_EQ(call.Status(), 503);
    EXPECT_EQ(call.Reason(), "Under repair");
    EXPECT_EQ(call.AnswerHeaders()->find("X-SIGNATURE")->second, "def");
    EXPECT_EQ(call.Body(), "busy");
}

TEST_F(WebCallTest, AnswersComeInAnyOrder)
{
    WebCall first = Begin({.Url = "/1"});
    server.Take();
    WebCall second = Begin({.Url = "/2"});
    server.Take();
    server.Answer(1, "HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n2");
    Finish(second);
    EXPECT_FALSE(first.IsDone());
    server.Answer(0, "HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n1");
    Finish(first);
    EXPECT_EQ(first.Body() + second.Body(), "12");
}

TEST_F(WebCallTest, TellsTransportErrors)
{
    WebCall cut = Begin({});
    server.Take();
    server.Answer(0, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    Finish(cut);
    EXPECT_NE(cut.TransportError(), "");

    for (const char* url : {"file:///etc/hostname", "http://127.0.0.1:1/", "/no/server", ""})
    {
        WebCall call = Send({.Url = url});
        Finish(call);
        EXPECT_NE(call.TransportError(), "") << url;
        EXPECT_EQ(call.Status(), -1) << url;
        EXPECT_EQ(call.Body(), "");
    }
}

TEST_F(WebCallTest, ALineThatFallsSilentEndsTheCall)
{
    WebCall call = Begin({.LongestSilence = 1});
    server.Take();
    Finish(call);
    EXPECT_NE(call.TransportError(), "");
}

TEST_F(WebCallTest, AnAnswerThatComesInDropsIsLost)
{
    WebCall call = Begin({.LongestTime = 1});
    server.Take();
    server.Answer(0, "HTTP/1.1 200 OK\r\n\r\n", false);
    MoveUntil([&] {
        server.Answer(0, "a", false);
        return call.IsDone();
    });
    EXPECT_NE(call.TransportError(), "");
}

TEST_F(WebCallTest, AnEndlessAnswerIsRefusedAndLeavesNoFile)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("endless-" + std::to_string(getpid()));
    const std::string head = "HTTP/1.1 200 OK\r\n";
    const std::pair<std::string, std::string> cases[] = {{"", head + "\r\nabcdef"}, {file, head + "\r\nabcdef"},
        {"", head + "Long: " + std::string(70'000, 'a') + "\r\n"}};
    for (size_t i = 0; i < std::size(cases); ++i)
    {
        const auto& [saveTo, answer] = cases[i];
        WebCall call = Begin({.SaveTo = saveTo, .LongestBody = 5});
        server.Take();
        server.Answer(i, answer, false);
        Finish(call);
        EXPECT_EQ(call.TransportError(), "the answer is too long");
        EXPECT_EQ(call.Body(), "");
        EXPECT_FALSE(std::filesystem::exists(file));
    }
}

TEST_F(WebCallTest, SavesAnAnswerAsItArrives)
{
    namespace fs = std::filesystem;
    fs::path folder = fs::temp_directory_path() / ("downloads-" + std::to_string(getpid()));
    fs::path file = folder / "units" / "07";
    fs::create_directories(file.parent_path());
    std::ofstream(file) << "an older, longer file";

    WebCall call = Begin({.SaveTo = file});
    server.Take();
    server.Answer(0, "HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\nabc", false);
    MoveUntil([&] { return call.Received() == 3; });
    EXPECT_EQ(fs::file_size(file), 3u);
    server.Answer(0, "def");
    Finish(call);
    std::string text;
    std::getline(std::ifstream(file), text);
    EXPECT_EQ(text, "abcdef");

    WebCall blocked = Begin({.SaveTo = file / "below a file"});
    server.Take();
    server.Answer(1, "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    Finish(blocked);
    EXPECT_NE(blocked.TransportError(), "");
    fs::remove_all(folder);
}

TEST_F(WebCallTest, DroppingACallCancelsIt)
{
    WebCall call = Begin({});
    server.Take();
    WebCall copy = call;
    call = {};
    server.Answer(0, "HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\nabc", false);
    MoveUntil([&] { return copy.Received() == 3; });
    EXPECT_FALSE(server.IsLeft(0));
    copy = {};
    MoveUntil([&] { return server.IsLeft(0); });
}
