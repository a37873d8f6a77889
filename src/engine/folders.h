// Where the program finds and keeps its files. A test sets folders of its own before anything uses them.
#pragma once

#include <filesystem>

#include "base/singleton.h"

struct Folders : Singleton<Folders> {
    Folders();

    std::filesystem::path readOnly;   // what comes with the program
    std::filesystem::path writable;   // kept from run to run
    std::filesystem::path temporary;  // may be emptied between runs
};
