/*
 * Plays the first meeting of a new player with the login window: choosing a name, registering or
 * logging in by e-mail, moving to a second device, and what appears when the server refuses or is
 * down. The tests click and type in the running game against a test server, and a second client
 * prepares the accounts that the game then runs into. The server has to run before other players
 * are made and before the login window is opened. Expected error messages are announced before the
 * step that causes them.
 */
#include "engine/base/text/Json.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/server/TestClient.h"

using namespace engine;
using namespace KV;

/// The name of a new player, and his e-mail account.
class AccountRoadTest : public SampleWorldTest
{
protected:
    AccountRoadTest()
    {
        // Nothing but the name stands between the start screen and the hangar.
        EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("NickEntered", false); });
    }
    void OpenLogin()
    {
        StartGame();
        PassStartScreen();
        ASSERT_TRUE(RunUntilOpen(KELWindow::Login));
        Run(0.8);
    }
    // The path is relative to the form, so "Mail/Address" reaches "Form/Mail/Address/Field",
    // whereas Use takes the full path from the window. Selecting everything first makes the typed
    // text replace what an earlier attempt left; without it a second name would be added to the
    // refused one.
    void Fill(const std::string& path, const std::string& text)
    {
        Ref<TextField> field = View(KELWindow::Login).Here().Find("Form/" + path + "/Field")->Get<TextField>();
        Click(field->Here());
        field->SelectAll();
        Type(text);
        Run(0.3);
    }
    void Use(const std::string& path)
    {
        Click(View(KELWindow::Login, path));
        Run(0.8);
    }
    /// Sends the e-mail form and returns whether the box that answers has this text.
    bool MailAnswers(const std::string& address, const std::string& password, const std::string& text)
    {
        Fill("Mail/Address", address);
        Fill("Mail/Password", password);
        Use("Form/Confirm");
        return CloseBoxThatSays(text);
    }
    /// Sends the e-mail form from a garage without an address, and agrees to lose it.
    void LeaveGarage()
    {
        Use("Form/Confirm");
        EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "cars 3, silver 100 000, gold 1 000"));
        Press(Key::Enter);
        Run(0.6);
        UseText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_LeaveGarage_Yes"));
    }
    // Gives the box two seconds to open and returns false if none comes. A box with the wrong text
    // is still closed, after its real texts have gone into the failure message, so that the next
    // step of the test doesn't find it in the way.
    bool CloseBoxThatSays(const std::string& text)
    {
        if (!RunUntilOpen(KELWindow::MessageBox, 2))
            return false;
        Run(0.6);
        const bool says = ShowsText(KELWindow::MessageBox, text);
        EXPECT_TRUE(says) << testing::PrintToString(VisibleTexts(KELWindow::MessageBox));
        Press(Key::Esc);
        Run(0.6);
        return says;
    }
    static std::string MyName() { return Services::Project().Get<IProfile>()->PlayerName(); }
};

TEST_F(AccountRoadTest, TheNameWindowStaysUsableAfterEachRefusal)
{
    StartServer();
    OtherPlayer("Sandpiper");
    OpenLogin();
    Picture("nickname");
    EXPECT_FALSE(View(KELWindow::Login).Here().Find("Networks")->IsActive());
    // The names have 3 and 21 letters, one on each side of the allowed range. Both are answered by
    // a hint within the window, while the refusals further down come in a message box.
    for (const auto& [name, hint] : {std::pair("Abe", "Too short"), std::pair("Abcdefghijklmnopqrstu", "Too long")})
    {
        Fill("Name/Input", name);
        Use("Form/Confirm");
        EXPECT_TRUE(ShowsText(KELWindow::Login, hint));
    }
    // Long enough for the form, so it is the server that refuses it: the other player got this
    // name before the game started.
    Fill("Name/Input", "Sandpiper");
    Expect("INTERNAL_INVALID_NICKNAME");
    Use("Form/Confirm");
    EXPECT_TRUE(CloseBoxThatSays("is taken"));

    Fill("Name/Input", "狐狸狐狸");
    Expect("INTERNAL_UNKNOWN_LETTERS");
    Use("Form/Confirm");
    Picture("unknown-letters");
    EXPECT_TRUE(CloseBoxThatSays("can't show some of these letters"));

    // Letters outside the Latin alphabet are no reason for refusal in themselves: the fox
    // characters above are turned down, this Cyrillic name is taken and kept unchanged.
    Fill("Name/Input", "Пустельга");
    Use("Form/Confirm");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    EXPECT_EQ(MyName(), "Пустельга");
}

TEST_F(AccountRoadTest, TheMailFormSendsNothingTooShortAndRecoveryPromisesNoMail)
{
    StartServer();
    OtherPlayer("Sandpiper").Ask("/data/Register", {{"email", "taken@example.org"}, {"password", "another"}});
    OpenLogin();
    Use("Strip/UseMail");
    // Without an @ the recovery button must do nothing. With the full address below, the same
    // button opens its box.
    Fill("Mail/Address", "taken");
    Use("Form/Other");
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    Fill("Mail/Address", "taken@example.org");
    // The length must be counted in letters. Counted in bytes this password would have 5, as many
    // as "wrong", which another test does get sent to the server.
    Fill("Mail/Password", "ёж!");   // three letters in five bytes
    Use("Form/Confirm");
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    Use("Form/Other");
    Picture("forgotten-password");
    EXPECT_TRUE(CloseBoxThatSays("sends no mail"));
}

TEST_F(AccountRoadTest, AnAddressAndANameAreEnteredWithTheKeyboardAlone)
{
    StartServer();
    OpenLogin();
    Use("Strip/UseMail");
    Use("Strip/Tab");
    Click(*View(KELWindow::Login).Here().Find("Form/Mail/Address/Field"));
    // Types and confirms as a player does who never leaves the keyboard. The pause before Enter
    // lets the field take in the text first.
    auto enter = [this](const std::string& text) {
        Type(text);
        Run(0.1);
        Press(Key::Enter);
        Run(0.8);
    };
    // The spaces around the address are deliberate: the profile checked at the end has it without
    // them.
    Type(" kestrel@example.org ");
    Run(0.1);
    Press(Key::Tab);
    enter("tumbleweed");
    ASSERT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_RegConfirmation_LocalServer")));
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_Email_Registration")));
    Picture("registered");
    Press(Key::Esc);
    Run(0.8);
    // Enter on three letters is refused, but the field has to keep both its text and the focus.
    // Only then does "con" complete the name to "Falcon", without another click.
    enter("Fal");   // too short
    enter("con");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    EXPECT_EQ(Me().Profile()["Email"].Text(), "kestrel@example.org");
    EXPECT_EQ(Me().Profile()["NickName"].Text(), "Falcon");
}

// Skipping must be remembered beyond the running game, so the game is started a second time and
// has to reach the hangar without the login window.
TEST_F(AccountRoadTest, ASkippedNameIsNotAskedForAgain)
{
    StartServer();
    OpenLogin();
    Use("Form/Other");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
    StartGame();
    EnterHangar();
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Login));
}

TEST_F(AccountRoadTest, AnAccountMovesToASecondDeviceAndItsPasswordIntoNoLog)
{
    const std::string password = "tumbleweed-42";
    // Recording starts before the server and the game do, so that the search for the password at
    // the end covers each request that carried it.
    RecordAllLogs();
    StartServer();
    TestClient other = OtherPlayer("Sandpiper");
    other.Ask("/data/Register", {{"email", "taken@example.org"}, {"password", "another"}});

    OpenLogin();
    Use("Strip/UseMail");
    Picture("e-mail");
    Use("Strip/Tab");
    Expect("INTERNAL_INVALID_EMAIL");
    EXPECT_TRUE(MailAnswers("two@@example.org", password, "address"));
    Expect("EMAIL");
    EXPECT_TRUE(MailAnswers("taken@example.org", password, "already"));
    EXPECT_TRUE(MailAnswers("kestrel@example.org", password, "Your account is ready"));
    Later(60);   // the game has got a new session by then
    Fill("Name/Input", "Kestrel");
    Use("Form/Confirm");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
    // Makes this garage differ from a newly made one. Otherwise the comparison on the second
    // device could succeed with a fresh garage in place of the moved one.
    Me().Ask("/data/BuyHangarSlot");
    const Json first = Me().Profile();

    device = "second";
    OpenLogin();
    Use("Strip/UseMail");
    // This box is the warning that the present garage will be lost, and closing it with Esc
    // declines. LeaveGarage therefore sends the same form again, agrees, and only then does the
    // answer about the unknown address appear.
    EXPECT_TRUE(MailAnswers("nobody@example.org", password, "Nothing opens it again"));
    Expect("Error on response");
    LeaveGarage();
    EXPECT_TRUE(CloseBoxThatSays("No account on this server has"));
    Expect("Error on response");
    // The player has agreed to lose the garage by now, so from here on the form is answered
    // directly, with no second warning.
    EXPECT_TRUE(MailAnswers("kestrel@example.org", "wrong", "password is wrong"));
    Fill("Mail/Password", password);
    Use("Form/Confirm");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
    EXPECT_EQ(MyName(), "Kestrel");

    StartGame();
    EnterHangar();
    EXPECT_EQ(MyName(), "Kestrel");
    for (const char* key : {"Gold", "Silver", "TavroSlots", "Tavro"})
        EXPECT_EQ(Me().Profile()[key], first[key]) << key;
    // An empty result means that no line was found. The loop below asks for the opposite, because
    // a log without the requests themselves would pass this check and prove nothing.
    EXPECT_EQ(LogLineWith(password), "");
    for (const char* carrier : {"password=***", "PlatformRegister"})
        EXPECT_NE(LogLineWith(carrier), "") << "the log leaves out what carries the password: " << carrier;
}

TEST_F(AccountRoadTest, ALoginWithoutAServerIsNotCalledAWrongPassword)
{
    StartServer();
    OtherPlayer("Sandpiper").Ask("/data/Register", {{"email", "sandpiper@example.org"}, {"password", "tumbleweed"}});
    SetStartValue("CompletedTutorials", Json::List({}));   // a newcomer leaves no garage
    // Starts the server again after the start value was changed. The account registered before has
    // to survive this, since the login at the end uses it.
    StartServer();
    OpenLogin();
    Use("Strip/UseMail");
    StopServer();
    Expect("Error on response");
    Expect("/player/log failed");   // of the attempt to fetch the profile
    EXPECT_TRUE(MailAnswers("sandpiper@example.org", "tumbleweed", "hasn't answered"));

    StartServer();
    // Nothing is filled in again: the form must still hold the address and password from the
    // failed attempt.
    Use("Form/Confirm");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    EXPECT_EQ(MyName(), "Sandpiper");
}

TEST_F(AccountRoadTest, ALockedAccountSaysWhenToComeBack)
{
    StartServer();
    TestClient other = OtherPlayer("Sandpiper");
    other.Ask("/data/Register", {{"email", "sandpiper@example.org"}, {"password", "tumbleweed"}});
    // Ten wrong guesses from another client lock the account. The game then sends the right
    // password and is refused all the same, so the box must give the waiting time and not speak of
    // a wrong password.
    for (int i = 0; i < 10; ++i)
        other.Ask("/data/Login", {{"email", "sandpiper@example.org"}, {"password", "guess"}});
    OpenLogin();
    Use("Strip/UseMail");
    Fill("Mail/Address", "sandpiper@example.org");
    Fill("Mail/Password", "tumbleweed");
    Expect("Error on response");
    LeaveGarage();
    Picture("locked-account");
    EXPECT_TRUE(CloseBoxThatSays("Try again in 15 min"));
}

TEST_F(AccountRoadTest, ANameOrARegistrationWithoutAServerGivesABox)
{
    Expect("/player/log failed");   // of the attempt to fetch the profile
    StartServer();
    // The server stops only once the login window is open, so the failure hits the form and not
    // the start of the game. It is started again at the end of each pass, as the next OpenLogin
    // needs it.
    for (bool isName : {true, false})
    {
        OpenLogin();
        StopServer();
        Expect("Error on response");
        if (isName)
            Fill("Name/Input", MarkupName);
        else
        {
            Use("Strip/UseMail");
            Use("Strip/Tab");
            Fill("Mail/Address", "kestrel@example.org");
            Fill("Mail/Password", "tumbleweed");
        }
        Use("Form/Confirm");
        EXPECT_TRUE(CloseBoxThatSays("hasn't answered"));
        // Were the locker still open, the player could not try again in the login window behind
        // it.
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Locker));
        EXPECT_TRUE(KELGUI::WindowExists(KELWindow::Login));
        StartServer();
    }
}

TEST_F(AccountRoadTest, ADamagedPreferencesFileCostsNoGarage)
{
    StartServer();
    OpenLogin();
    Fill("Name/Input", "Kestrel");
    Use("Form/Confirm");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
    StopGame();

    const std::filesystem::path file = folder / device / "preferences.json";
    // Half a file is no longer readable as JSON. The game is stopped beforehand, so it can't write
    // the file anew between the damage and the next start.
    std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
    Expect(file.string() + " was damaged");
    StartGame();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.6);
    Picture("damaged-file");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "last copy: preferences.json"));
    Press(Key::Esc);
    EnterHangar();
    EXPECT_EQ(MyName(), "Kestrel");
}
