/*
 * Joins the log, the typed commands and the window. Messages of the kind Debug arrive in Reaction
 * and become log entries. A command line goes from Check through CheckForCheats to UseCheat, which
 * sends it to the subscribers. In a development build Draw copies the state into the window in
 * each frame, so m_currentCheat decides what the command line shows. Whoever changes it must call
 * FindHints afterwards, except NextHint, which needs the old list.
 */
#include "game/devtools/console/RealtimeConsole.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/core/bus/Message.h"
#include "game/core/text/TextTools.h"
#include "game/devtools/aids/PushButton.h"
#include "game/devtools/console/ConsoleWindow.h"
#include "game/devtools/console/History.h"
#include "game/devtools/console/RealtimeDebug.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(RealtimeConsole)

namespace
{
// The number must fill the whole text: "12" gives 12, while "12a", " 12" and an empty text give
// nothing. The classic locale keeps the decimal point a point, whatever the user's language.
template<class Number> std::optional<Number> WholeTextAs(const std::string& text)
{
    Number number{};
    std::istringstream stream(text);
    stream.imbue(std::locale::classic());
    return stream >> std::noskipws >> number && stream.eof() ? std::optional(number) : std::nullopt;
}

/// A member's name in any case, or any number.
std::optional<Cheat> CheatNamed(const std::string& name)
{
    for (Cheat cheat : Members<Cheat>())
        if (SameInAnyCase(NameOf(cheat), name))
            return cheat;
    std::optional<int> number = WholeTextAs<int>(name);
    return number ? std::optional(Cheat(*number)) : std::nullopt;
}

void AppendEntry(std::deque<Ref<History>>& entries, const Ref<History>& entry)
{
    // The oldest entry goes first, so a list never grows beyond keptEntries.
    if (entries.size() == RealtimeConsole::keptEntries)
        entries.pop_front();
    entries.push_back(entry);
}
}

void RealtimeConsole::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("debug", m_debug)("debugColored", m_debugColored)("version", m_version);
    fields("hintHeight", m_hintHeight)("hintHeightAdditional", m_hintHeightAdditional);
    fields("showLogsInConsole", m_showLogsInConsole)("logFile", m_logFile)("openButton", m_openButton);
    fields.Operation("Switch", this, &RealtimeConsole::Switch);
}

void RealtimeConsole::StepCreate()
{
    // The game's own console is the first. Those of a server's content could empty its guests' files or make thousands.
    static Global<bool> hasLogFile;
    // The exchange sets the flag and returns its former value, so only the first console passes.
    // The others keep an empty m_hook.
    if (std::exchange(*hasLogFile, true))
        return;
    const std::filesystem::path path = App::DataFile(m_logFile.empty() ? App::Product() + ".log" : m_logFile);
    if (m_debug)
        Log::Info(Here().Name + " fullPath: " + FormatString(path.string(), "color:green"), this);
    m_hook = RealtimeDebug::Create(*this, path, m_debug);
    if (m_debug)
        Log::Info(Here().Name + FormatString(" awake!", "color:green"), this);
}

void RealtimeConsole::StepStart() { AddSubscriber(m_ui.TheRef()); }

// The hook was made with this console as its argument, so it is let go together with it.
void RealtimeConsole::StepDestroy() { m_hook = nullptr; }

void RealtimeConsole::StepFrame()
{
    const bool isTypingElsewhere = !m_console && Keyboard::WantsText();   // the key is a letter in Russian
    if (Keyboard::Pressed(m_openButton) && !isTypingElsewhere)
        Switch();
    if (App::IsDevelopment())
        Draw();
}

void RealtimeConsole::Reaction(Message message, Params& parameters)
{
    if (message == Message::Debug)
        AddHistory(PickByValue<std::string>(parameters), false, true, PickByValue<SceneObject>(parameters),
            PickByValue<std::vector<std::string>>(parameters));
}

// A command is put into both lists as one shared entry, so it can still be browsed after newer log
// lines have pushed it out of m_history. A log line goes into m_history alone, and isOk means
// nothing for it.
void RealtimeConsole::AddHistory(
    const std::string& message, bool isOk, bool isDebug, Ref<SceneObject> context, std::vector<std::string> stack)
{
    if (!isDebug)
    {
        AppendEntry(m_history, New<HistoryCheat>(message, isOk));
        AppendEntry(m_historyCheats, m_history.back());
    }
    else if (m_showLogsInConsole)
        AppendEntry(m_history, New<HistoryLog>(message, context ? context->Name : "", std::move(stack)));
}

// The window

void RealtimeConsole::Switch()
{
    m_console = !m_console;
    if (App::IsDevelopment())   // what is typed into the window must not steer the car
        InputPlayer::Get().SwitchKeyboard(!m_console);
    ResetValues();
}

void RealtimeConsole::ResetValues()
{
    m_currentCheat.clear();
    // This is one past the newest command: with 3 commands it is 3, and Up then leads to 2, the
    // newest.
    m_currentHistoryId = int(m_historyCheats.size());
    FindHints();
}

void RealtimeConsole::MakeWindow()
{
    m_window = Services::Project().Create("Debug/Console", {.parent = Here()})->Get<ConsoleWindow>();
    m_window->title->SetContent("Realtime Console " + m_version);
    m_window->line->Changed.Add(this, [this](const std::string& typed) {
        // Text that equals m_currentCheat, such as a hint that ShowLine has put in, starts no
        // search; otherwise the list would change under Tab. A closed console ignores changes, so
        // its cleared line stays empty.
        if (m_console && std::exchange(m_currentCheat, typed) != typed)
            FindHints();
    });
    m_window->line->Submitted.Add(this, [this](const std::string&) { Check(); });
    m_window->send->Clicked.Add(Bind<&RealtimeConsole::Check>(this));
    m_window->close->Clicked.Add(Bind<&RealtimeConsole::Switch>(this));
}

void RealtimeConsole::Draw()
{
    if (m_console && !m_window)
        MakeWindow();
    // This comes before the return below, or a closed window would stay visible.
    if (m_window)
        m_window->Here().SetActive(m_console);
    if (!m_console)
        return;

    // The keys are handled before the widgets are filled, so their effect shows in the same frame.
    // If both arrows are pressed, Up wins.
    if (Keyboard::Pressed(Key::Up) || Keyboard::Pressed(Key::Down))
        BrowseHistory(Keyboard::Pressed(Key::Up) ? -1 : 1);
    if (Keyboard::Pressed(Key::Tab))
        NextHint();
    m_window->history->SetContent(HistoryText());
    m_window->ShowLine(m_currentCheat);
    // Three hints with the default settings give a height of 25 + 16 * 3 = 73.
    m_window->ShowHints(
        m_currentHints, m_currentHintId, m_hintHeightAdditional + m_hintHeight * float(m_currentHints.size()));
}

/// The latest lines that fit into a quarter of the screen.
std::string RealtimeConsole::HistoryText() const
{
    constexpr int frameHeight = 48, lineHeight = 14, hiddenStackLines = 5;
    // A height of 1080 gives (270 - 48) / 14 + 1 = 16 lines. On a very low screen the sum can be
    // negative, and without the max it would become a huge unsigned number.
    const size_t historyCount = size_t(std::max(0, (Screen::Size().height / 4 - frameHeight) / lineHeight + 1));
    std::vector<std::string> lines;
    for (size_t i = m_history.size() - std::min(historyCount, m_history.size()); i < m_history.size(); ++i)
    {
        lines.push_back(m_history[i]->HistoryString());
        std::ranges::copy(m_history[i]->Stack(hiddenStackLines), std::back_inserter(lines));
    }
    // Stacks can add more lines than there are entries, so the list is cut once more, from its
    // oldest end.
    lines.erase(lines.begin(), lines.end() - std::min(historyCount, lines.size()));
    return Join(lines, "\n");
}

void RealtimeConsole::BrowseHistory(int direction)
{
    const int count = int(m_historyCheats.size());
    if (count == 0)
        return;
    const int next = m_currentHistoryId + direction;
    // The position wraps at both ends: with 3 commands, Up leads from 0 to 2 and Down from 2 to 0.
    // Down from the resting place 3 also leads to 0, the oldest.
    m_currentHistoryId = next >= count ? 0 : next < 0 ? count - 1 : next;
    m_currentCheat = m_historyCheats[m_currentHistoryId]->Message();
    FindHints();
}

void RealtimeConsole::FindHints()
{
    m_currentHints.clear();
    m_currentHintId = -1;
    // Every name starts with an empty text, so an empty line is excluded or it would list all
    // commands. The hints are in lower case, which CheatNamed accepts.
    for (Cheat cheat : Members<Cheat>())
        if (std::string name = Lower(NameOf(cheat)); !m_currentCheat.empty() && name.starts_with(m_currentCheat))
            m_currentHints.push_back(name);
}

/// The list of hints stays while Tab goes through it.
void RealtimeConsole::NextHint()
{
    if (m_currentHints.empty())
        return;
    // The first Tab leads from -1 to 0, and the one after the last hint to 0 again.
    m_currentHintId = (m_currentHintId + 1) % int(m_currentHints.size());
    m_currentCheat = m_currentHints[m_currentHintId];
}

// Commands

void RealtimeConsole::Check()
{
    if (m_currentCheat.empty())
        return;
    CheckForCheats(m_currentCheat);
    // The reset must follow the command, so that the browsing position counts the entry just
    // added.
    ResetValues();
}

void RealtimeConsole::CheckForCheats(const std::string& line)
{
    const std::vector<std::string> pieces = Split(line, " ");
    const std::optional<Cheat> cheat = CheatNamed(pieces[0]);
    if (!cheat)
        Log::Error(Format("Cheat '{0}' is not found!", EscapeMarkup(pieces[0])));
    // None is a known name but no command: it is entered in the history as not found, and nothing
    // is sent.
    const bool isOk = cheat && cheat != Cheat::None;
    AddHistory(line, isOk, false);
    if (!isOk)
        return;
    const std::string argument = pieces.size() > 1 ? pieces[1] : "";
    const std::optional<float> number = WholeTextAs<float>(argument);
    // The first argument is sent either as a number or as text: "5" gives 5 and an empty text,
    // "abc" gives 0 and "abc". Further arguments are ignored.
    UseCheat(*cheat, number.value_or(0), number ? "" : argument);
}

void RealtimeConsole::UseCheat(Cheat cheat, float value, const std::string& text)
{
    if (m_debug)
        Log::Info(
            Format("Use cheat [{0}]! Parameters [float:{1}; string:{2}]", cheat, value, EscapeMarkup(text)), this);
    Event(Message::Cheat, {cheat, value, text});
}
}
