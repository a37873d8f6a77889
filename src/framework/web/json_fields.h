// Fields of a web server's answer, which sends numbers and flags as such or as texts.
#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>

// Empty, 0 or false for a value that is not there.
std::string TextOf(const nlohmann::json& object, const char* name);
int64_t NumberOf(const nlohmann::json& object, const char* name);
bool FlagOf(const nlohmann::json& object, const char* name);
