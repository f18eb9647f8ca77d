#pragma once

#include "engine/base/maths/Math.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

struct stbtt_fontinfo;

namespace engine
{
/// A font file of the system. Lengths are shares of the text size, y upwards from the baseline.
class FontFile
{
public:
    /// Finds a system font by its file name, or returns null. It is cached for the process.
    static const FontFile* Find(const std::string& name);
    ~FontFile();

    int Number() const { return m_number; }   // one for each file
    int GlyphOf(char32_t letter) const;   // 0: it lacks the letter
    float Advance(int glyph) const;
    float Kerning(int left, int right) const;
    float Ascent() const { return m_ascent; }
    float Descent() const { return m_descent; }   // positive

    struct Picture
    {
        int width = 0, height = 0;
        int left = 0, top = 0;   // from the pen's place on the baseline to the upper left corner, y downwards
        std::vector<uint8_t> coverage;
    };
    /// `shift` is the pen's subpixel offset, 0 to 1.
    Picture Draw(int glyph, float pixelSize, float shift) const;
    /// Closed outlines, curves broken into short lines.
    std::vector<std::vector<Vec2>> Outline(int glyph) const;

private:
    explicit FontFile(std::string bytes);

    std::string m_bytes;
    std::unique_ptr<stbtt_fontinfo> m_info;
    int m_number = 0;
    float m_em = 1;   // to shares of the text size
    float m_ascent = 0;
    float m_descent = 0;
    mutable std::unordered_map<uint32_t, float> m_kerning;   // looking a pair up in the file is slow
    mutable std::unordered_map<int, float> m_advances;
};
}
