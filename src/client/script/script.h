// A player made of text: a line for each thing that is done or checked. content/scripts/README.md tells the language.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

class Script {
public:
    // Reading throws, naming the line, for one that is no command.
    Script() = default;
    Script(const std::string& text, const std::string& name) { Add(text, name, "content/scripts", {}); }
    void AddFile(const std::filesystem::path& file);

    std::vector<Script> SplitAtRestarts() const;  // one for each run of the client

    // Steps frames until all is done. A line that fails saves a picture and throws, naming what was on the screen.
    void Play() const;

private:
    struct Line {
        std::string place;  // "mail.txt:12", and of the lines that called it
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
    std::string mName = "test";  // of the picture of a failure
};
