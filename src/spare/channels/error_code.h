// Error codes of reliable UDP connections.
#pragma once

enum ErrorCode {
    ERR_Success = 0,
    ERR_MyErrorCode = 100000,  // lower numbers are system errors
    ERR_ActorNoMailBoxComponent = 100003,
    ERR_ActorRemove = 100004,
    ERR_PacketParserError = 100005,
    ERR_ConnectGateKeyError = 100105,
    ERR_RpcFail = 102001,
    ERR_ReloadFail = 102003,
    ERR_ActorLocationNotFound = 102004,
    ERR_KcpCantConnect = 102005,
    ERR_KcpChannelTimeout = 102006,
    ERR_KcpRemoteDisconnect = 102007,
    ERR_PeerDisconnect = 102008,
    ERR_SocketCantSend = 102009,
    ERR_SocketError = 102010,
    ERR_KcpWaitSendSizeTooLarge = 102011,
    ERR_WebsocketPeerReset = 103001,
    ERR_WebsocketMessageTooBig = 103002,
    ERR_WebsocketError = 103003,
    ERR_WebsocketConnectError = 103004,
    ERR_WebsocketSendError = 103005,
    ERR_WebsocketRecvError = 103006,
    ERR_Exception = 200000,
    ERR_NotFoundActor = 200002,
    ERR_AccountOrPasswordError = 200102,
};

// Returns false for codes above ERR_Exception: they are answers of the peer, which the caller should check.
constexpr bool IsRpcNeedThrowException(int error) { return error != ERR_Success && error <= ERR_Exception; }
