// record-sounds CONTENT OUTPUT: writes every sound that the content describes as a file to listen to, and tells how
// long it is, how long it took to make, and whether it would click as a loop (see SeamRank).
#include "engine/audio/SoundClip.h"
#include "engine/program/Program.h"
#include "engine/resources/Resources.h"

#include <chrono>
#include <cstdio>
#include <filesystem>

using namespace engine;

namespace
{
void Write(const Waveform& wave, const std::filesystem::path& file)
{
    std::filesystem::create_directories(file.parent_path());
    WriteWav(wave, file);
}

void Record(const SoundClip& clip, const std::filesystem::path& output)
{
    auto start = std::chrono::steady_clock::now();
    Waveform wave = clip.Make()();
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    Write(wave, output / (clip.AssetPath().substr(1) + ".wav"));
    std::printf("%-50s %7.2f s, made in %4.0f ms, seam %.3f\n", clip.AssetPath().c_str(), clip.Length(), taken.count(),
        SeamRank(wave));
}

void RecordFolder(const std::string& folder, const std::filesystem::path& output)
{
    for (const std::string& file : Files::List(folder))
    {
        if (file.ends_with('/'))
            RecordFolder(folder + "/" + file.substr(0, file.size() - 1), output);
        else if (file.ends_with(".sounds.json"))
            for (const Ref<SoundClip>& clip :
                Resources::LoadAll<SoundClip>(folder + "/" + file.substr(0, file.find_first_of(".+"))))
                Record(*clip, output);
    }
}
}

int main(int argc, char** argv)
{
    if (argc != 3)
    {
        std::fprintf(stderr, "usage: record-sounds CONTENT OUTPUT\n");
        return 2;
    }
    Program program({.Name = "record-sounds", .Install = {}}, {"--headless", "--content", argv[1], "--scene", "none"});
    RecordFolder("/bundles", argv[2]);
    RecordFolder("/resources", argv[2]);
}
