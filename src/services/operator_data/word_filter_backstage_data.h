// Words that are forbidden in names, and hidden in the chat.
#pragma once

#include "protocol/operator_data/language_and_device_config.pb.h"
#include "services/operator_data/backstage_data.h"

class WordFilterBackstageData : public BackstageData<protocol::WordsFilterConfig> {
public:
    std::string VersionJsonKey() const override { return "keywords_ver"; }
    bool IsNameHasBadWords(const std::string& name) const;
    std::string ReplaceAll(const std::string& text) const;  // trimmed, with bad words replaced by asterisks

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "keywords_list_" + version + ".data";
    }
    void OnDataLoaded() override;
};
