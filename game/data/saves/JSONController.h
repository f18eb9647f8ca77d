#pragma once

#include <filesystem>
#include <string>

namespace KV::JSONController
{
/// Numbered texts in the folder "Saves" of the program's data, where the local saves lie too.
std::filesystem::path Folder();
void Save(int nameFile, const std::string& value);   // 7 is "7.txt"
void DeleteJsonFolder();   // with everything in it

/// Makes the folder when it is missing, and replaces the file.
void WriteFile(const std::string& name, const std::string& text);
}
