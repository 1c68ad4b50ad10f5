// Digests that tell files and reports apart, and a scrambler. None of it protects a secret. Any thread may call these.
// A slice that lies outside its bytes throws std::out_of_range.
#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Tessane {
struct CryptoSettings;
}

namespace Tessane::Crypto {

// In lower-case hexadecimal digits: 32 for MD5, 40 for SHA-1.
std::string GenerateMd5(std::string_view bytes);
std::string GenerateMd5(std::string_view bytes, std::size_t offset, std::size_t length);
std::string GenerateSha1(std::string_view bytes);

// The 16 bytes themselves.
std::string GenerateMd5ByteArray(std::string_view bytes);
std::string GenerateMd5ByteArray(std::string_view bytes, std::size_t offset, std::size_t length);

// `md5` is those 16 bytes.
bool IsMd5Matching(std::string_view md5, std::string_view data);
bool IsMd5Matching(std::string_view md5, std::string_view data, std::size_t offset, std::size_t length);

// XORs with `key`, so a second call undoes the first. When `key` is 0, the key of `settings` counts. The caller brings
// the settings along, since only the main thread can load them. Throws std::invalid_argument when both keys are 0.
std::uint8_t EncryptDecrypt(std::uint8_t data, std::uint8_t key, const CryptoSettings& settings);
std::string EncryptDecrypt(std::string data, std::uint8_t key, const CryptoSettings& settings);

}  // namespace Tessane::Crypto
