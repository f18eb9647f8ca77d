#pragma once

#include <filesystem>
#include <string>

namespace KV::JSONController
{
/// The folder "Saves" in the program's data folder. It holds numbered text files and the file of JSONSaves.
std::filesystem::path Folder();
void Save(int nameFile, const std::string& value);   // 7 writes the file "7.txt"
void DeleteJsonFolder();   // with everything in it
}
