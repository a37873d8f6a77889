#include "client/script/script.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "base/log_watch.h"
#include "base/text.h"
#include "client/game.h"
#include "client/headless_screen.h"
#include "client/script/command.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/files.h"

namespace {

const std::vector<std::string> kRestart = {"restart"};

struct UnreadableLine : std::runtime_error {
    using runtime_error::runtime_error;
};

std::string WithoutComment(std::string_view line) {
    bool isQuoted = false;
    std::string text;
    for (const char letter : line) {
        if (letter == '#' && !isQuoted) break;
        if (letter == '"' && !text.ends_with('\\')) isQuoted = !isQuoted;
        text += letter == '\t' || letter == '\r' ? ' ' : letter;
    }
    return text;
}

// Replaces $1, $2, … in a script's text by the words of its call. $1 is the first word after the script's name.
std::string WithArguments(std::string text, const std::vector<std::string>& call) {
    for (size_t number = 1; number + 1 < call.size(); ++number) {
        const std::string mark = fmt::format("${}", number), &word = call[number + 1];
        for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += word.size())
            text.replace(at, mark.size(), word);
    }
    return text;
}

std::string TryShot(const std::string& name) {
    try {
        return HeadlessScreen::Instance().Shot(name).string();
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

void Script::AddFile(const std::filesystem::path& file) {
    const auto text = ReadFile(file);
    if (!text) throw std::runtime_error(fmt::format("{} cannot be read", file.string()));
    mName = file.stem();
    Add(*text, file, file.parent_path(), {});
}

void Script::Add(const std::string& text, const std::string& name, const std::filesystem::path& folder,
                 const Line& call) {
    int number = 0;
    for (const std::string_view written : Split(text, '\n')) {
        Line line = call;
        line.place = fmt::format("{}{}:{}", call.place.empty() ? "" : call.place + " > ", name, ++number);
        try {
            line.words = SplitOutsideQuotes(WithArguments(WithoutComment(written), call.words), ' ');
            if (line.words.empty()) continue;
            line.TakePrefixes();
            if (line.words[0] == "call" && line.words.size() > 1) {
                AddCall(line, folder);
                continue;
            }
            if (line.words != kRestart) ScriptCommands::Find(line.words);
            mLines.push_back(line);
        } catch (const UnreadableLine&) {
            throw;
        } catch (const std::runtime_error& error) {
            throw UnreadableLine(fmt::format("{}: {}: {}", line.place, written, error.what()));
        }
    }
}

void Script::AddCall(const Line& call, const std::filesystem::path& folder) {
    if (std::ranges::count(call.place, '>') > 10) throw std::runtime_error("the calls do not end");
    for (const std::filesystem::path& home : {folder, std::filesystem::path("content/scripts")}) {
        const std::filesystem::path file = home / (call.words[1] + ".txt");
        if (const auto text = ReadFile(file)) return Add(*text, file, file.parent_path(), call);
    }
    throw std::runtime_error("there is no such script");
}

std::vector<Script> Script::SplitAtRestarts() const {
    std::vector<Script> runs(1);
    std::vector<Line> screen;  // the last "screen" command, repeated after each restart, which resets the screen's size
    for (const Line& line : mLines) {
        if (line.words[0] == "screen") screen = {line};
        if (line.words == kRestart) runs.emplace_back().mLines = screen;
        else runs.back().mLines.push_back(line);
    }
    for (Script& run : runs) run.mName = mName;
    return runs;
}

void Script::Play() const {
    for (const Line& line : mLines) try {
            line.Play();
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}\nOn the screen ({}):\n{}", line.Describe(), error.what(),
                                                 TryShot(mName + "_failed"), DescribeScreen()));
        }
}

void Script::Line::TakePrefixes() {
    if (words[0] == "quickly" && words.size() > 1) {
        isQuick = true;
        words.erase(words.begin());
    }
    if (words[0] == "within" && words.size() > 2) {
        patience = Arguments{words}.Number(1);
        words.erase(words.begin(), words.begin() + 2);
    }
}

void Script::Line::Play() const {
    if (words == kRestart) throw std::runtime_error("only client --play can start a new process");
    auto [command, arguments] = ScriptCommands::Find(words);
    arguments.areQuick = isQuick;
    if (command->isSetting) return command->run(arguments);

    WaitUntil([] { return !Game::Current() || !Game::Current()->IsLaunching(); }, "the game does not start");
    const Patience asTheLineSays(patience);
    command->run(arguments);
    if (!isQuick) Settle();
    if (const std::string errors = TakeUnexpectedErrors(); !errors.empty())
        throw std::runtime_error("nobody expected these errors:\n" + errors);
}

std::string Script::Line::Describe() const { return fmt::format("{}: {}", place, fmt::join(words, " ")); }
