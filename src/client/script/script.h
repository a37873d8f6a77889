// A script that plays the game, with one line per action or check. content/scripts/README.md describes the language.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

class Script {
public:
    Script() = default;
    // This constructor and AddFile throw an error that names the line if it contains no valid command.
    Script(const std::string& text, const std::string& name) { Add(text, name, "content/scripts", {}); }
    void AddFile(const std::filesystem::path& file);

    std::vector<Script> SplitAtRestarts() const;  // one for each run of the client

    // A failed line saves a screenshot and throws a description of the screen.
    void Play() const;

private:
    struct Line {
        std::string place;  // file and line, after the lines that called the script: "all.txt:3 > mail.txt:12"
        std::vector<std::string> words;
        std::optional<double> patience;
        bool isQuick = false;

        void TakePrefixes();
        void Play() const;
        std::string Describe() const;
    };

    void Add(const std::string& text, const std::string& name, const std::filesystem::path& folder, const Line& call);
    void AddCall(const Line& call, const std::filesystem::path& folder);

    std::vector<Line> mLines;
    std::string mName = "test";  // used in the name of the screenshot after a failure
};
