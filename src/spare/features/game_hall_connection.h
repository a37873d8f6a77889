// Connection to a game hall that has started the game and handles its payments.
#pragma once

#include <memory>
#include <string>

#include "base/singleton.h"
#include "base/tracked.h"

// A WebSocket with text frames. Builds for the hall must provide one.
class HallSocket {
public:
    virtual ~HallSocket() = default;
    virtual bool IsOpen() const = 0;
    virtual void Open() = 0;
    virtual void Close() = 0;
    virtual void Send(const std::string& text) = 0;

    Callback<void(const std::string& text)> onMessage;
    Callback<void(const std::string& reason)> onClosed;
    Callback<void(int statusCode, const std::string& message)> onError;  // status code 0: no response
};

class QQGameConnection : public Singleton<QQGameConnection>, public Tracked {
public:
    // The keys of the player's account in the hall are secret: never log them.
    std::string Openid, Key, Pfkey;
    int Port = 0;
    int curRechargeId = 0;

    void SetSocket(std::unique_ptr<HallSocket> socket);
    void ReConnect();
    void Close();

    void Pay(const std::string& url_params);  // url_params comes from the pay server's answer to the order
    void SendMessageToHall(const std::string& cmd);

private:
    bool IsOpen() const { return mWebSocket && mWebSocket->IsOpen(); }
    void OnMessage(const std::string& message);
    std::string WithoutKeys(std::string text) const;

    std::unique_ptr<HallSocket> mWebSocket;
};
