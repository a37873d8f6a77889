// Data that the operators publish without a client update: activities, prices, texts.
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

    // Whether the device has no copy of this version. For version 0 or an empty one, any copy is sufficient.
    bool IsNeedReloadData(const std::string& version) const;
    bool IsNeedReloadData() const { return IsNeedReloadData(mVersion); }

    void LoadSerialization();  // loads the data from the device, not from the server

    // Downloads a version if it is missing. Returns an error message or an empty text. Errors keep the old data.
    Task<std::string> LoadData(std::string version);

    virtual bool IsDataLoaded() const = 0;

protected:
    virtual std::string RecordName() const = 0;
    virtual std::string GetDataFileName(const std::string& version) const = 0;
    virtual std::string SerializationKey() const;
    virtual void TakeData(const std::string& bytes) = 0;  // throws and keeps the old data if the bytes are invalid
    virtual void DropData() = 0;

    virtual std::string VersionOf(const protocol::BackstageDataSerialization& copy) const;
    virtual void SetVersionOf(protocol::BackstageDataSerialization& copy, const std::string& version) const;

    const ServerInfo& Server() const { return mServerInfo; }

private:
    void SaveSerialization() const;

    std::string mVersion = "0";
    ServerInfo mServerInfo;
    std::optional<protocol::BackstageDataSerialization> mSerialization;
};

// Record: the message that the published file contains.
template <class Record>
class BackstageData : public IBackstageData {
public:
    bool IsDataLoaded() const override { return mIsDataLoaded; }

protected:
    // Called when the data has changed. May throw to reject invalid data.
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
