// A bundle for web browsers, which have no files: it is downloaded in every run and kept in memory.
#pragma once

#include "framework/assets/bundle.h"

struct HttpAnswer;

class WebBundle : public Bundle {
public:
    explicit WebBundle(const BundleInfo& info) : Bundle(info), mInfo(info) {}

    void CompleteNow() override;  // throws if not loaded yet, because a browser can't block
    std::optional<std::string> Read(const std::string& path) const override;

private:
    void OnStart() override;
    void Update() override {}
    void OnAnswer(const HttpAnswer& answer);

    const BundleInfo mInfo;
    std::string mContent;
    std::unique_ptr<BundleFile> mFile;
};
