// Reads fields of a web server's answer, in which numbers and flags may be strings.
#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>

// A missing field gives "", 0 or false.
std::string TextOf(const nlohmann::json& object, const char* name);
int64_t NumberOf(const nlohmann::json& object, const char* name);
bool FlagOf(const nlohmann::json& object, const char* name);
