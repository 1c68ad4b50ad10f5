#include "framework/core/utils/Crypto.h"

#include "framework/core/utils/CryptoSettings.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <stdexcept>

namespace Tessane::Crypto {

namespace {

constexpr std::string_view HASH_STRING_FORMAT = "{:02x}";

std::string Digest(std::string_view bytes, const EVP_MD* kind) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr))
        throw std::runtime_error("the digest cannot be made");
    return std::string(digest, digest + size);
}

std::string Hexadecimal(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) text += fmt::format(HASH_STRING_FORMAT, byte);
    return text;
}

std::string_view Slice(std::string_view bytes, std::size_t offset, std::size_t length) {
    const std::string_view slice = bytes.substr(offset, length);
    if (slice.size() != length) throw std::out_of_range("the slice lies outside the bytes");
    return slice;
}

}  // namespace

std::string GenerateMd5(std::string_view bytes) { return Hexadecimal(GenerateMd5ByteArray(bytes)); }

std::string GenerateMd5(std::string_view bytes, std::size_t offset, std::size_t length) {
    return GenerateMd5(Slice(bytes, offset, length));
}

std::string GenerateSha1(std::string_view bytes) { return Hexadecimal(Digest(bytes, EVP_sha1())); }

std::string GenerateMd5ByteArray(std::string_view bytes) { return Digest(bytes, EVP_md5()); }

std::string GenerateMd5ByteArray(std::string_view bytes, std::size_t offset, std::size_t length) {
    return GenerateMd5ByteArray(Slice(bytes, offset, length));
}

bool IsMd5Matching(std::string_view md5, std::string_view data) { return md5 == GenerateMd5ByteArray(data); }

bool IsMd5Matching(std::string_view md5, std::string_view data, std::size_t offset, std::size_t length) {
    return IsMd5Matching(md5, Slice(data, offset, length));
}

std::uint8_t EncryptDecrypt(std::uint8_t data, std::uint8_t key, const CryptoSettings& settings) {
    if (key == 0) key = settings.Key;
    if (key == 0) throw std::invalid_argument("the scrambler has no key");
    return data ^ key;
}

std::string EncryptDecrypt(std::string data, std::uint8_t key, const CryptoSettings& settings) {
    for (char& byte : data) byte = static_cast<char>(EncryptDecrypt(static_cast<std::uint8_t>(byte), key, settings));
    return data;
}

}  // namespace Tessane::Crypto
