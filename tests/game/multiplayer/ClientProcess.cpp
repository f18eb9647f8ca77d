/*
 * Starts the test executable once more as a headless game and steers it with lines of text over a
 * socket pair, which serves as the child's standard input and output. Tell sends commands and
 * counts them; Wait reads until that many answers, marked by "@ ", have come back. Other output is
 * kept for Log, next to what the child writes to its error stream. Kill ends the child and closes
 * the socket.
 */
#include "tests/game/multiplayer/ClientProcess.h"

#include "engine/base/Files.h"
#include "engine/base/text/Text.h"
#include "engine/program/Program.h"
#include "game/devtools/script/ScriptedPlayer.h"
#include "game/wiring/ProjectInstaller.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

/// The child is the test program itself, so no other program has to be built first. Its options follow the test's own.
TEST(ClientProcess, DISABLED_Main)
{
    std::vector<std::string> words = testing::internal::GetArgvs();
    // These pointers lead into `words`, which therefore has to live until Run returns.
    std::vector<char*> options;
    for (std::string& word : words)
        if (!word.starts_with("--gtest"))
            options.push_back(word.data());
    auto install = [](Binder& bind) {
        KV::InstallProject(bind);
        bind.Contract<KV::ScriptedPlayer>().To<KV::ScriptedPlayer>().AtOnce();
    };
    Program({.Name = "dustline", .Install = install}, int(options.size()), options.data()).Run();
}

ClientProcess::ClientProcess(
    const std::filesystem::path& folder, const std::string& content, const std::string& settings)
    : m_log(folder / "client.log")
{
    std::filesystem::create_directories(folder);
    int ends[2];
    // Both ends close when a program is started, so no child inherits the parent's end. The copies
    // made by dup2 below lack that flag and stay open as the child's input and output.
    socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
    m_socket = ends[0];
    // A read that gets nothing for 600 seconds fails, and ReadLine turns that into an exception
    // instead of hanging.
    timeval patience{.tv_sec = 600};
    setsockopt(m_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, m_log.c_str(), O_WRONLY | O_CREAT, 0600);
    const char* words[] = {"/proc/self/exe", "--gtest_filter=ClientProcess.DISABLED_Main",
        "--gtest_also_run_disabled_tests", "--headless", "--content", content.c_str(), "--settings", settings.c_str(),
        "--data", folder.c_str(), nullptr};
    const char* environment[] = {"LC_ALL=en_GB.UTF-8", nullptr};   // without the variables that share out the tests
    posix_spawn(&m_id, words[0], &files, nullptr, const_cast<char**>(words), const_cast<char**>(environment));
    posix_spawn_file_actions_destroy(&files);
    // With its copy of the child's end closed, the parent sees the end of the stream as soon as
    // the child dies.
    close(ends[1]);
}

void ClientProcess::Kill()
{
    // A second call, such as the destructor's after an explicit Kill, does nothing. An id of 0
    // would make kill signal the whole process group.
    if (m_id <= 0)
        return;
    kill(m_id, SIGKILL);
    waitpid(std::exchange(m_id, 0), nullptr, 0);
    close(m_socket);
}

// A stopped child keeps its connections, and commands sent meanwhile wait in the socket until it
// continues.
void ClientProcess::SetHanging(bool isHanging) const { kill(m_id, isHanging ? SIGSTOP : SIGCONT); }

void ClientProcess::Tell(const std::vector<std::string>& commands)
{
    std::string lines = Join(commands, "\n") + "\n";
    // MSG_NOSIGNAL makes sending to a dead child fail quietly; otherwise SIGPIPE would end the
    // test program. One answer is expected per entry, so a command must not contain a line break.
    send(m_socket, lines.data(), lines.size(), MSG_NOSIGNAL);
    m_unanswered += int(commands.size());
}

std::string ClientProcess::Log() const { return m_output + ReadFile(m_log).value_or(""); }

std::string ClientProcess::ReadLine()
{
    std::string line;
    // Reading single bytes takes nothing beyond the line break, which stays part of the result.
    for (char letter = 0; letter != '\n'; line += letter)
        if (read(m_socket, &letter, 1) != 1)
            throw std::runtime_error("the client does not answer:\n" + Log());
    return line;
}

Json ClientProcess::Wait()
{
    Json answer;
    while (m_unanswered > 0)
    {
        std::string line = ReadLine();
        if (!line.starts_with("@ "))
        {
            m_output += line;
            continue;
        }
        // The answer is counted before it is examined, so a failed command is not waited for again
        // after the exception.
        --m_unanswered;
        answer = Json::Parse(line.substr(2)).value();
        if (answer.Find("failed"))
            throw std::runtime_error(line);
    }
    return answer;
}

Json ClientProcess::Ask(const std::string& command)
{
    // If earlier commands are still unanswered, their answers are read and dropped, and the one to
    // this command is returned.
    Tell({command});
    return Wait();
}
