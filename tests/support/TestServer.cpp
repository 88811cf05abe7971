/*
 * Builds the certificates for local secure servers and holds ports that refuse or swallow
 * connections. An identity is made in memory and handed to the web server as PEM text. One
 * identity is shared by the whole program, since its certificate is also what goes into the file
 * named by SSL_CERT_FILE; falsely secure servers get a new one each.
 */
#include "tests/support/TestServer.h"

#include <arpa/inet.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>

#include "tests/support/TestFolder.h"

namespace {

// The bytes belong to the BIO, so they are copied into the string before it is freed.
std::string textOf(const std::function<void(BIO*)>& write) {
    BIO* memory = BIO_new(BIO_s_mem());
    write(memory);
    char* bytes = nullptr;
    long size = BIO_get_mem_data(memory, &bytes);
    std::string text(bytes, size);
    BIO_free(memory);
    return text;
}

WebServer::Identity makeIdentity() {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Versions count from zero: 2 means X.509 v3, which extensions need.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 24 * 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test server"), -1, -1, 0);
    // Issuer and subject are the same name and the certificate's own key signs it, so it can serve
    // as its own root.
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1,DNS:localhost");
    // Adds a copy, so the extension is still ours to free.
    X509_add_ext(certificate, names, -1);
    X509_EXTENSION_free(names);
    X509_sign(certificate, key, EVP_sha256());

    WebServer::Identity identity;
    identity.certificate = textOf([&](BIO* to) { PEM_write_bio_X509(to, certificate); });
    identity.key = textOf([&](BIO* to) { PEM_write_bio_PrivateKey(to, key, nullptr, nullptr, 0, nullptr, nullptr); });
    X509_free(certificate);
    EVP_PKEY_free(key);
    return identity;
}

// Made at the first call and then kept, so that each secure server shows the very certificate that
// was written out.
const WebServer::Identity& trustedIdentity() {
    static const WebServer::Identity identity = makeIdentity();
    return identity;
}

WebServer::Identity identityFor(TestServer::Kind kind) {
    if (kind == TestServer::Kind::Open) return {};
    return kind == TestServer::Kind::Secure ? trustedIdentity() : makeIdentity();
}

sockaddr_in placeOf(uint16_t port) {
    return {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
}

}  // namespace

TestServer::TestServer(Kind kind) : WebServer(0, identityFor(kind)) {}

void TestServer::trustSecureServers() {
    // Static, so that the folder and its file stay until the program ends.
    static const TestFolder folder;
    static const std::string file = folder.write("certificate.pem", trustedIdentity().certificate);
    setenv("SSL_CERT_FILE", file.c_str(), 1);
}

ClosedPort::ClosedPort() : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // A server may share it, for this socket never listens.
    const int shared = 1;
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &shared, sizeof shared);
    sockaddr_in place = placeOf(0);
    socklen_t size = sizeof place;
    // Port 0 lets the system choose a free one; getsockname then tells which.
    bind(socket_, reinterpret_cast<sockaddr*>(&place), size);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&place), &size);
    port_ = ntohs(place.sin_port);
}

ClosedPort::~ClosedPort() {
    close(socket_);
    if (caller_ >= 0) close(caller_);
}

void ClosedPort::fallSilent() {
    // One caller waits to be let in, and there is no room for a second one.
    listen(socket_, 0);
    // The system completes this connection without an accept. It stays open to fill the queue
    // until the destructor closes it.
    caller_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const sockaddr_in place = placeOf(port_);
    connect(caller_, reinterpret_cast<const sockaddr*>(&place), sizeof place);
}

std::string ClosedPort::address(std::string_view path) const {
    return "http://127.0.0.1:" + std::to_string(port_) + std::string(path);
}
