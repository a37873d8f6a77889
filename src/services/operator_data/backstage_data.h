// What the operators publish without a new client: activities, prices, texts. Each kind is one file a version on the
// data host of the server, and a copy of it on the device.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/task.h"
#include "protocol/player/read_marks.pb.h"
#include "services/account/server_info.h"

class IBackstageData : public Tracked {
public:
    virtual ~IBackstageData() = default;

    void Init(std::string version, ServerInfo server);
    virtual std::string VersionJsonKey() const { return ""; }
    const std::string& Version() const { return mVersion; }

    // Whether there is no copy of this version. A version of 0, or none, is content with any copy.
    bool IsNeedReloadData(const std::string& version) const;
    bool IsNeedReloadData() const { return IsNeedReloadData(mVersion); }

    void LoadSerialization();  // the copy on the device

    // Downloads a version that the device lacks. Gives what went wrong; then all that was there before stays in use.
    Task<std::string> LoadData(std::string version);

    virtual bool IsDataLoaded() const = 0;

protected:
    virtual std::string RecordName() const = 0;
    virtual std::string GetDataFileName(const std::string& version) const = 0;
    virtual std::string SerializationKey() const;         // on the device
    virtual void TakeData(const std::string& bytes) = 0;  // throws, and keeps the old data, when they are no use
    virtual void DropData() = 0;

    // How the copy on the device names its version.
    virtual std::string VersionOf(const protocol::BackstageDataSerialization& copy) const;
    virtual void SetVersionOf(protocol::BackstageDataSerialization& copy, const std::string& version) const;

    const ServerInfo& Server() const { return mServerInfo; }

private:
    void SaveSerialization() const;

    std::string mVersion = "0";
    ServerInfo mServerInfo;
    std::optional<protocol::BackstageDataSerialization> mSerialization;
};

// Record is the message that the file holds. There always is one: an empty one before the first has come.
template <class Record>
class BackstageData : public IBackstageData {
public:
    bool IsDataLoaded() const override { return mIsDataLoaded; }

protected:
    // Builds what a kind derives from its record. May throw when the record makes no sense.
    virtual void OnDataLoaded() {}

    std::string RecordName() const override {
        const std::string name = Record().GetTypeName();
        return name.substr(name.rfind('.') + 1);
    }

    void TakeData(const std::string& bytes) override {
        auto data = std::make_unique<Record>();
        if (!data->ParseFromString(bytes)) throw std::runtime_error("damaged data");
        std::swap(mData, data);
        try {
            OnDataLoaded();
        } catch (...) {
            std::swap(mData, data);
            OnDataLoaded();
            throw;
        }
        mIsDataLoaded = true;
    }

    void DropData() override {
        mData = std::make_unique<Record>();
        OnDataLoaded();
        mIsDataLoaded = false;
    }

    std::unique_ptr<Record> mData = std::make_unique<Record>();

private:
    bool mIsDataLoaded = false;
};
