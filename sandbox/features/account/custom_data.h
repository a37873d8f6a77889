// The key/value store in which clients keep their own records.
#pragma once

#include <map>
#include <string>

#include "base/names.h"

namespace sandbox {

struct CustomData {
    static constexpr char kName[] = "custom_data";
    std::map<std::string, std::string> values;
    FIELDS(values)
};

}  // namespace sandbox
