// A local FTP server with one file, for one client at a time.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <string>
#include <thread>

#include "base/singleton.h"

// The constructor starts a thread that accepts one connection after another, and Talk answers its
// commands until the client leaves. EPSV opens a second listener for the data, REST sets the
// offset, and RETR uses both to send the file. The log is written by that thread without a lock.
class FtpServer {
public:
    explicit FtpServer(std::string file) : mFile(std::move(file)), mThread([this] { Serve(); }) {}
    ~FtpServer() {
        DestroySingletons();  // closes the connections
        // Wakes the thread from its blocking accept, which then fails and ends Serve. The join
        // would hang without it, and the socket is closed only when the thread no longer uses it.
        shutdown(mListener, SHUT_RDWR);
        mThread.join();
        close(mListener);
    }

    std::string Url() const { return "ftp://127.0.0.1:" + std::to_string(PortOf(mListener)) + "/file"; }
    std::string Log() const { return mLog; }  // received commands; read it after the client has finished

private:
    static int Listen() {
        const int listener = socket(AF_INET, SOCK_STREAM, 0);
        // The port stays 0, so the system picks a free one, and PortOf reads it back.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 || listen(listener, 4) != 0)
            std::abort();
        return listener;
    }

    static int PortOf(int listener) {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

    static void Say(int line, const std::string& text) {
        // The extra 2 bytes are the line end. MSG_NOSIGNAL keeps a client that has already left
        // from ending the process with SIGPIPE.
        send(line, (text + "\r\n").c_str(), text.size() + 2, MSG_NOSIGNAL);
    }

    void Serve() {
        for (int line; (line = accept(mListener, nullptr, nullptr)) >= 0; close(line)) Talk(line);
    }

    void Talk(int line) {
        size_t start = 0;
        // The listener opened by EPSV, so a client must send EPSV before RETR.
        int data = -1;
        Say(line, "220 hello");
        std::string command;
        // Reads byte by byte until the client closes or an error occurs. A command is complete at
        // the line feed, and carriage returns are dropped.
        for (char letter; recv(line, &letter, 1, 0) == 1;) {
            if (letter != '\n') {
                if (letter != '\r') command += letter;
                continue;
            }
            mLog += command + "\n";
            if (command.starts_with("USER")) Say(line, "331 password?");
            else if (command.starts_with("PASS")) Say(line, command == "PASS secret" ? "230 welcome" : "530 no");
            else if (command.starts_with("SIZE")) Say(line, "213 " + std::to_string(mFile.size()));
            else if (command.starts_with("REST"))
                Say(line, "350 " + std::to_string(start = std::stoul(command.substr(5))));
            else if (command == "EPSV") Say(line, "229 ok (|||" + std::to_string(PortOf(data = Listen())) + "|)");
            else if (command.starts_with("RETR")) SendFile(line, data, start);
            else Say(line, "200 ok");
            command.clear();
        }
    }

    void SendFile(int line, int listener, size_t start) const {
        Say(line, "150 here it comes");
        const int data = accept(listener, nullptr, nullptr);
        // After "REST 39999" a file of 100,000 bytes is sent as its last 60,001 bytes.
        send(data, mFile.data() + start, mFile.size() - start, MSG_NOSIGNAL);
        // Closing the connection tells the client that the file has ended, so it comes before the
        // final reply.
        close(data);
        close(listener);
        Say(line, "226 that was all");
    }

    const std::string mFile;
    std::string mLog;
    const int mListener = Listen();
    // Must stay the last member: members are initialized in this order, and the thread uses the
    // ones above as soon as it starts.
    std::thread mThread;
};
