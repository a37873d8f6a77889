// A web server with a self-signed certificate, on a free port of this machine.
#pragma once

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <atomic>
#include <filesystem>
#include <memory>
#include <string>

#include "sandbox/web_thread.h"

// Owns a new key pair and the certificate signed with it. Both live as long as this object.
struct Certificate {
    // Creates a self-signed certificate for this server ("IP:127.0.0.1", "DNS:example.com"), valid since two days ago.
    explicit Certificate(const std::string& server, int daysLeft = 1) {
        // Versions count from zero, so 2 means X.509 version 3, the one that allows extensions.
        X509_set_version(x509.get(), 2);
        ASN1_INTEGER_set(X509_get_serialNumber(x509.get()), 1);
        X509_gmtime_adj(X509_getm_notBefore(x509.get()), -24 * 3600 * 2);
        // A negative daysLeft gives an expired certificate: -1 means that it ended yesterday, one
        // day after its start.
        X509_gmtime_adj(X509_getm_notAfter(x509.get()), 24 * 3600 * daysLeft);
        X509_set_pubkey(x509.get(), key.get());
        X509_NAME* name = X509_get_subject_name(x509.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
        X509_set_issuer_name(x509.get(), name);
        // Clients compare the address with this extension, so the common name "test" does not
        // matter.
        X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, server.c_str());
        X509_add_ext(x509.get(), names, -1);
        // X509_add_ext() added a copy, so this one is still ours to free.
        X509_EXTENSION_free(names);
        // The signature covers all fields above, so it must come last.
        X509_sign(x509.get(), key.get(), EVP_sha256());
    }

    void Save(const std::filesystem::path& file) const {
        std::FILE* out = std::fopen(file.c_str(), "w");
        PEM_write_X509(out, x509.get());
        std::fclose(out);
    }

    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    const std::unique_ptr<X509, void (*)(X509*)> x509{X509_new(), X509_free};
};

struct SecureServer {
    explicit SecureServer(const Certificate& certificate) : server(certificate.x509.get(), certificate.key.get()) {
        // Answers before any routing, so every path gives "hello" and is counted.
        server.set_pre_routing_handler([this](const httplib::Request&, httplib::Response& response) {
            ++requests;
            response.set_content("hello", "text/plain");
            return httplib::Server::HandlerResponse::Handled;
        });
        url = "https://127.0.0.1:" + std::to_string(thread.Start(server)) + "/";
    }

    httplib::SSLServer server;
    std::string url;
    // Atomic, because the handler runs on a thread of the server while the test reads the number.
    std::atomic<int> requests = 0;
    // Declared last and so destroyed first, before the server and the counter that it uses.
    sandbox::WebThread thread;
};
