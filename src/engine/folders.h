// Folders for the program's files. Tests set their own before the first use.
#pragma once

#include <filesystem>

#include "base/singleton.h"

struct Folders : Singleton<Folders> {
    Folders();

    std::filesystem::path readOnly;   // installed with the program
    std::filesystem::path writable;   // kept between runs
    std::filesystem::path temporary;  // may be deleted between runs
};
