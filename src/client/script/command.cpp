#include "client/script/command.h"

#include <fmt/format.h>

#include <cctype>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "base/text.h"

namespace {

std::optional<Arguments> ArgumentsFor(const std::vector<std::string>& pattern, const std::vector<std::string>& words) {
    if (pattern.size() != words.size()) return std::nullopt;
    Arguments arguments;
    for (size_t i = 0; i < words.size(); ++i) {
        const bool isSingular = pattern[i] == words[i] + "s" && i > 0;  // such as "pass 1 day" for "pass COUNT days"
        if (std::isupper(static_cast<unsigned char>(pattern[i][0]))) arguments.words.push_back(words[i]);
        else if (pattern[i] != words[i] && !isSingular) return std::nullopt;
    }
    return arguments;
}

}  // namespace

std::string Arguments::Text(size_t index) const { return Unquoted(words.at(index)); }

double Arguments::Number(size_t index) const {
    char* end = nullptr;
    const double number = std::strtod(words.at(index).c_str(), &end);
    if (*end || !std::isfinite(number)) throw std::runtime_error(words[index] + " is no number");
    return number;
}

int Arguments::Whole(size_t index) const {
    if (const auto number = ToInt(words.at(index))) return *number;
    throw std::runtime_error(words[index] + " is no whole number");
}

void ScriptCommands::Add(const std::string& pattern, std::function<void(const Arguments&)> run) {
    const std::vector<std::string> words = SplitOutsideQuotes(pattern, ' ');
    for (const ScriptCommand& other : mCommands)
        if (other.pattern == words) throw std::logic_error("there are two commands " + pattern);
    mCommands.push_back({words, std::move(run), false});
}

void ScriptCommands::AddSetting(const std::string& pattern, std::function<void(const Arguments&)> run) {
    Add(pattern, std::move(run));
    mCommands.back().isSetting = true;
}

std::pair<const ScriptCommand*, Arguments> ScriptCommands::Find(const std::vector<std::string>& words) {
    static const ScriptCommands all = [] {
        ScriptCommands commands;
        RunGathered(commands);
        return commands;
    }();
    std::pair<const ScriptCommand*, Arguments> best;
    std::string similar;
    for (const ScriptCommand& command : all.mCommands) {
        const auto arguments = ArgumentsFor(command.pattern, words);
        if (arguments && (!best.first || arguments->words.size() < best.second.words.size()))
            best = {&command, *arguments};
        if (command.pattern[0] == words.at(0)) similar += fmt::format("\n    {}", fmt::join(command.pattern, " "));
    }
    if (best.first) return best;
    throw std::runtime_error("there is no such command" + (similar.empty() ? "" : ", only" + similar));
}

std::vector<std::string> SplitOutsideQuotes(const std::string& text, char separator) {
    std::vector<std::string> parts(1);
    bool isQuoted = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == separator && !isQuoted) {
            parts.emplace_back();
            continue;
        }
        parts.back() += text[i];
        if (text[i] == '"') isQuoted = !isQuoted;
        else if (text[i] == '\\' && isQuoted && i + 1 < text.size()) parts.back() += text[++i];
    }
    if (isQuoted) throw std::runtime_error("a quote is not closed");
    std::erase(parts, "");
    return parts;
}

std::string Unquoted(const std::string& word) {
    if (word.size() < 2 || !word.starts_with('"') || !word.ends_with('"')) return word;
    std::string text;
    for (size_t i = 1; i + 1 < word.size(); ++i) {
        if (word[i] != '\\') text += word[i];
        else text += word[++i] == 'n' ? '\n' : word[i];
    }
    return text;
}
