/*
 * Checks which lines KELDebug writes under given settings, how it fills and colours them, and that
 * login data leaves no password in them. A log handler takes the coloured KEL lines out of the log
 * and collects them in lines. Written loads fresh settings, makes five log calls and returns a
 * letter for each call that produced a line. It also leaves lines empty, so a test calls it first
 * and then logs directly.
 */
#include "game/interfaces/ui/KELDebug.h"
#include "engine/base/Log.h"
#include "engine/resources/Prefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;
using Source = KELDebug::Source;

namespace
{
class KELDebugTest : public UITest
{
protected:
    KELDebugTest()
    {
        // Only lines with this colour tag are kept; the rest go on to the next handler, so the log
        // still works for everything else.
        m_handler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
            if (line.text.starts_with("<color=#007F7F>KEL"))
                lines.push_back(line.text);
            else
                next(line);
        });
    }
    ~KELDebugTest() override { Log::RemoveHandler(m_handler); }

    /// Returns which lines these settings let through: a message, a warning and an error, each without and with a view.
    std::string Written(const std::string& settings, const std::string& text = "Shop opens")
    {
        // Each call writes under a new number, so the path in KELDebugPath changes every time and
        // earlier settings can't be mistaken for these.
        Write("resources/Debug" + std::to_string(++m_files) + ".asset.json", R"({ "KELDebug": { )" + settings + " } }");
        Prefs::Set("KELDebugPath", "Debug" + std::to_string(m_files));
        KELDebug::GetInstance();
        KELView& view = manager->View();
        std::string written;
        // Reading lines also empties it, so each letter tells of just the call before it. Small
        // letters are calls without a view, capitals calls with one.
        auto note = [&](const char* name) { written += std::exchange(lines, {}).empty() ? "" : name; };
        // Drops what was collected before the five calls; the empty name adds nothing to the
        // result.
        note("");
        KELDebug::Log(Source::Setup, text), note("l");
        KELDebug::Log(Source::Setup, view, text), note("L");
        KELDebug::Warning(Source::Setup, text), note("w");
        KELDebug::Warning(Source::Setup, view, text), note("W");
        KELDebug::Error(Source::Setup, text), note("e");
        return written;
    }

    std::vector<std::string> lines;

private:
    int m_handler;
    int m_files = 0;
};

TEST_F(KELDebugTest, SettingsSayWhatIsWritten)
{
    const std::string on = R"("items": [{ "type": "Setup", "enabled": true }])";
    // Without any items the error still passes, while messages and warnings need their source to
    // be enabled.
    EXPECT_EQ(Written(""), "e");
    EXPECT_EQ(Written(on), "lLwWe");
    EXPECT_EQ(Written(R"("alwaysShowWarnings": true, "alwaysShowErrors": false)"), "wW");
    // With the whole log off, the forced warning and the error pass only without a view: "we", not
    // "wWe".
    EXPECT_EQ(Written(R"("enabled": false, "alwaysShowWarnings": true, )" + on), "we");
    EXPECT_EQ(Written(on + R"(, "filter": ["Hangar", ""])"), "e");
    EXPECT_EQ(Written(on + R"(, "filter": ["Root", ""])"), "LWe");   // the view's name counts too
    EXPECT_EQ(Written(on + R"(, "ignore": ["Shop", ""])"), "e");
    // The prefix >>> gets a text past the ignore list, but the next case shows that it doesn't
    // enable a source.
    EXPECT_EQ(Written(on + R"(, "ignore": ["Shop", ""])", ">>>Shop"), "lLwWe");
    EXPECT_EQ(Written("", ">>>Shop"), "e");
}

TEST_F(KELDebugTest, LinesAreFilledAndColoured)
{
    Written(R"("items": [{ "type": "Setup", "enabled": true, "color": "amber" }])");
    KELDebug::Log(Source::Setup, ">>>{0} of {1}", 2, KELParams::New({true}));
    EXPECT_EQ(lines,
        std::vector<std::string>({"<color=#007F7F>KELSetup: </color><color=#F4AE3D>2 of Param: {id=''; "
                                  "List(1): { True}}</color>"}));
    EXPECT_EQ(KELDebug::GetStringFormat("a {0}", {}), "a {0}");
    // One value is given but {1} asks for a second, so the result is this fixed text instead of an
    // exception.
    EXPECT_EQ(KELDebug::GetStringFormat("a {1}", {1}), "KELDebug format exception");
    Expect("Unsupported number of params: 11");
    EXPECT_EQ(KELDebug::GetStringFormat("{0}", ValueList(11, 1)), "");
}

TEST_F(KELDebugTest, NoPasswordIsWritten)
{
    Written(R"("items": [{ "type": "Events", "enabled": true }])");
    KELGUI::Event(KELEvent::PlatformLogin, {TypeExternalPlatform::Mail, "fox@example.com", "secret"});
    // Sent with a delay of 1 s. No time runs in this test, so the line has to be written on
    // sending, not on delivery.
    KELGUI::Event(KELEvent::PlatformRegister, {TypeExternalPlatform::Mail, "fox@example.com", "secret"}, 1);
    KELGUI::Event(KELEvent::DataRequest, {DataType::Server, DataKey::Login, R"({"password": "secret"})"});
    // Without this count the loop below would also pass if nothing had been written at all.
    EXPECT_EQ(lines.size(), 3u);
    for (const std::string& line : lines)
        EXPECT_EQ(line.find("secret"), std::string::npos) << line;
}
}
