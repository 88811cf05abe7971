#pragma once

#include <cstdlib>

/// The root certificates that an app brings (PEM); none where the system's own do. Whoever needs them loads them
/// himself: in an Android app OpenSSL ignores this variable.
inline const char* certificateFile() { return std::getenv("SSL_CERT_FILE"); }
