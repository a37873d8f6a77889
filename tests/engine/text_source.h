// An asset source with files defined by a test.
#pragma once

#include <map>

#include "engine/assets/assets.h"

class TextSource : public AssetSource {
public:
    std::map<std::string, std::string> files;
    std::optional<std::string> Read(const std::string& path) const override {
        const auto found = files.find(path);
        return found == files.end() ? std::nullopt : std::optional(found->second);
    }
};
