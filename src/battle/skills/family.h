// Creates actions, conditions and enhancements by the type in their row. Each file registers its types at its end:
//
//     const ActionFamily kHealActions{Action(SkillActionType::HealTarget, SkillActionHealTarget), …};
#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "base/log.h"
#include "base/names.h"

template <class Base, class Type>
class Family {
public:
    struct Member {
        Type type;
        std::function<std::unique_ptr<Base>()> make;
    };

    Family(std::initializer_list<Member> members) {
        for (const Member& member : members)
            if (!Makers().emplace(member.type, member.make).second)
                throw std::logic_error(EnumName(member.type) + " is made in two ways");
    }

    static bool Has(Type type) { return Makers().contains(type); }

    // For unknown types, logs an error and returns null.
    static std::unique_ptr<Base> Make(Type type, const char* what) {
        if (const auto found = Makers().find(type); found != Makers().end()) return found->second();
        LogError("{} not implemented!!! {}", what, EnumName(type));
        LogError("{} can not be created!!! {}", what, EnumName(type));
        return nullptr;
    }

private:
    static auto& Makers() {
        static std::map<Type, std::function<std::unique_ptr<Base>()>> makers;
        return makers;
    }
};

// Detects table rows that refer to themselves. Must exist while an object is created from the row.
class RowInTheMaking {
public:
    explicit RowInTheMaking(const void* row) : mContainsItself(std::ranges::count(sRows, row) > 0) {
        sRows.push_back(row);
    }
    RowInTheMaking(const RowInTheMaking&) = delete;
    ~RowInTheMaking() { sRows.pop_back(); }

    bool ContainsItself() const { return mContainsItself; }

private:
    static inline std::vector<const void*> sRows;
    bool mContainsItself;
};
