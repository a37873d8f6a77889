// Data that features store for a player or for the world. A record is a struct declared by its feature:
//
//     struct Mailbox {
//         static constexpr char kName[] = "mail";  // in the saved file
//         std::vector<protocol::Mail> mails;
//         FIELDS(mails)
//     };
#pragma once

#include <map>
#include <memory>
#include <stdexcept>
#include <string>

#include "base/log.h"
#include "sandbox/encoding.h"

namespace sandbox {

class Records {
public:
    // Returns a reference that is valid until the handler ends.
    template <class Record>
    Record& Get() {
        auto& open = mOpen[Record::kName];
        if (!open) open = std::make_unique<OpenAs<Record>>(kept);
        auto* typed = dynamic_cast<OpenAs<Record>*>(open.get());
        if (!typed) throw std::logic_error(fmt::format("two records are named {}", Record::kName));
        return typed->record;
    }

    bool Commit();  // returns whether there were any changes
    void RollBack() { mOpen.clear(); }

    using Bytes = std::map<std::string, std::string>;
    Bytes kept;  // the encoded records at the last commit

private:
    struct Open {
        virtual ~Open() = default;
        virtual std::string Encoded() const = 0;
        std::string before;
    };

    template <class Record>
    struct OpenAs : Open {
        explicit OpenAs(const Bytes& kept) {
            if (const auto found = kept.find(Record::kName); found != kept.end()) try {
                    record = Decode<Record>(found->second);
                } catch (const std::runtime_error& error) {
                    LogWarning("The sandbox's record {} begins anew: {}.", Record::kName, error.what());
                }
            before = Encode(record);
        }
        std::string Encoded() const override { return Encode(record); }

        Record record{};
    };

    std::map<std::string, std::unique_ptr<Open>> mOpen;
};

}  // namespace sandbox
