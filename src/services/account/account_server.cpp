/*
 * Fills the address and the access token of the account server from an asset when the singleton is
 * created.
 */
#include "services/account/account_server.h"

#include "engine/assets/asset.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

namespace {

struct AccountServerAsset : DataAsset {
    std::string HttpUrlBase, AccessToken;
    FIELDS(HttpUrlBase, AccessToken)
};

}  // namespace

AccountServer::AccountServer() {
    TextTypes::Instance().AddRecord<AccountServerAsset>("AccountServer");
    // If the asset does not load, both fields stay empty.
    if (const auto asset = Assets::Instance().Load<AccountServerAsset>("Resources/AccountServer.asset")) {
        HttpUrlBase = asset->HttpUrlBase;
        AccessToken = asset->AccessToken;
    }
}
