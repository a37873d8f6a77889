// A bundle for a player in a web browser, where there are no files: it comes anew with each run and stays in memory.
#pragma once

#include "framework/assets/bundle.h"

struct HttpAnswer;

class WebBundle : public Bundle {
public:
    explicit WebBundle(const BundleInfo& info) : Bundle(info), mInfo(info) {}

    void CompleteNow() override;  // throws unless it is there: a browser cannot wait for it
    std::optional<std::string> Read(const std::string& path) const override;

private:
    void OnStart() override;
    void Update() override {}  // goes on with the answer
    void OnAnswer(const HttpAnswer& answer);

    const BundleInfo mInfo;
    std::string mContent;
    std::unique_ptr<BundleFile> mFile;  // looks into the content
};
