#pragma once

#include <optional>
#include <string>
#include <string_view>

/// How bytes and documents travel inside JSON texts. What can't be read gives none.

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);

/// Compressed, then as base64.
std::string EncodePacket(std::string_view text);
std::optional<std::string> DecodePacket(std::string_view packed);
