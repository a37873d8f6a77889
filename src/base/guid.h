// Random ids with 32 lower-case hexadecimal digits.
#pragma once

#include <string>

std::string NewGuid();
