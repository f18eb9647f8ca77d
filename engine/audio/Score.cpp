/*
 * Turns the text of a voice into notes with a start and a length in steps. ReadScore feeds its
 * lines to one ScoreReader, which splits them into words, expands phrases recursively and lets
 * ReadNote and Pitch parse the rest. Step and word counts run on across lines and phrases.
 */
#include "engine/audio/Score.h"

#include <sstream>

namespace engine
{
namespace
{
constexpr float softVolume = 0.5f;
constexpr int mostWords = 100'000;   // phrases can repeat each other without end

/// "C#3" or "Db3"; A4 has 440 hertz.
std::optional<float> Pitch(std::string_view name)
{
    constexpr int halfTones[] = {9, 11, 0, 2, 4, 5, 7};   // semitones of A to G above C
    constexpr int a4 = 12 * 4 + halfTones[0];
    const bool isShifted = name.size() == 3 && (name[1] == '#' || name[1] == 'b');
    if ((name.size() != 2 && !isShifted) || !std::isdigit(uint8_t(name.back())))
        return std::nullopt;
    // Unsigned, so a character before 'A' wraps to a huge number and fails the same check as one
    // after 'G'.
    const size_t letter = size_t(std::toupper(uint8_t(name[0])) - 'A');
    if (letter >= std::size(halfTones))
        return std::nullopt;
    const int shift = !isShifted ? 0 : name[1] == '#' ? 1 : -1;
    // "C#3" and "Db3" both give 36 + 1 = 37, which is 20 semitones below A4: 138.6 hertz.
    const int key = 12 * (name.back() - '0') + halfTones[letter] + shift;
    return 440 * std::exp2(float(key - a4) / 12);
}

std::optional<Note> ReadNote(const std::string& word)
{
    // The first letter decides for the whole chord: "a2+C3" is soft throughout.
    Note note{.Word = word, .Volume = std::islower(uint8_t(word[0])) ? softVolume : 1};
    if (word == "X" || word == "x")
        return note;
    std::stringstream names(word);
    for (std::string name; std::getline(names, name, '+');)
        if (std::optional<float> pitch = Pitch(name))
            note.Pitches.push_back(*pitch);
        else
            return std::nullopt;
    return note;
}

class ScoreReader
{
public:
    explicit ScoreReader(const OrderedMap<std::string, std::string>& phrases) : m_phrases(phrases) {}

    void Read(const std::string& text, int depth = 0)
    {
        std::stringstream words(text);
        for (std::string word; words >> word;)
        {
            size_t star = word.find('*');
            // A count of zero, or one that is not a number, plays nothing.
            int times = star == std::string::npos ? 1 : std::atoi(word.c_str() + star + 1);
            for (int i = 0; i < times; ++i)
                Play(word.substr(0, star), depth);
        }
    }

    Score Result;

private:
    void Play(const std::string& word, int depth)
    {
        // Bars and phrase names count too, so even phrases that yield no notes come to an end.
        if (++m_words > mostWords)
            throw std::runtime_error("a voice has too many notes");
        if (word == "|")
            return;
        // Phrases come before notes, so one named "A2" hides that note. From depth 8 on none is
        // looked up, which ends a phrase that contains itself. The phrase's own words count its
        // steps, hence the return before the increment below.
        if (const std::string* phrase = depth < 8 ? m_phrases.Find(word) : nullptr)
            return Read(*phrase, depth + 1);
        // A hold before the first note falls through to the error.
        if (word == "-" && !Result.Notes.empty())
            ++Result.Notes.back().Steps;
        else if (std::optional<Note> note = ReadNote(word))
        {
            note->At = Result.Steps;
            Result.Notes.push_back(std::move(*note));
        }
        else if (word != ".")
            throw std::runtime_error("\"" + word + "\" is neither a note nor a phrase");
        ++Result.Steps;
    }

    const OrderedMap<std::string, std::string>& m_phrases;
    int m_words = 0;
};
}

Score ReadScore(const Tone& voice, const OrderedMap<std::string, std::string>& phrases)
{
    ScoreReader reader(phrases);
    for (const std::string& line : voice.Notes)
        reader.Read(line);
    return std::move(reader.Result);
}
}
