// The commands of scripts. A feature adds its own in a file of src/client/commands:
//
//     GATHERED(ScriptCommands& commands) {
//         commands.Add("let PLAYER send COUNT letters", [](const Arguments& say) { Send(say.Text(0), say.Whole(1)); });
//     }
//
// Words in capitals stand for the arguments. Commands throw an error with the reason if they fail.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/gathered.h"

struct Arguments {
    std::vector<std::string> words;  // as written, with their quotes
    bool areQuick = false;           // the line began with "quickly"

    const std::string& operator[](size_t index) const { return words.at(index); }
    std::string Text(size_t index) const;  // without quotes
    double Number(size_t index) const;
    int Whole(size_t index) const;
};

struct ScriptCommand {
    std::vector<std::string> pattern;
    std::function<void(const Arguments&)> run;
    bool isSetting;
};

class ScriptCommands {
public:
    // After running the command, the script waits until nothing is in progress.
    void Add(const std::string& pattern, std::function<void(const Arguments&)> run);
    // Adds a command that runs without waiting for a frame. At the top of a script, it therefore runs before the game
    // starts.
    void AddSetting(const std::string& pattern, std::function<void(const Arguments&)> run);

    // Returns the matching command with the fewest arguments. Throws if there is none.
    static std::pair<const ScriptCommand*, Arguments> Find(const std::vector<std::string>& words);

private:
    std::vector<ScriptCommand> mCommands;
};

// Omits empty parts. Throws if a quote is not closed.
std::vector<std::string> SplitOutsideQuotes(const std::string& text, char separator);
std::string Unquoted(const std::string& word);  // removes the quotes; \" stands for a quote, \n for a new line
