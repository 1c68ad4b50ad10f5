/*
 * Runs both directions through one helper, which sizes the buffer and then cuts it to the length
 * OpenSSL reports.
 */
#include "framework/core/utils/Base64.h"

#include <algorithm>
#include <openssl/evp.h>

namespace Tessane::Base64 {

namespace {

std::string Convert(int (*convert)(unsigned char*, const unsigned char*, int), std::string_view from) {
    // Encoding writes 4 characters for every 3 bytes begun, and a closing zero: 4 bytes need 9 and
    // get 12.
    std::string to(from.size() / 3 * 4 + 8, '\0');
    const int size = convert(reinterpret_cast<unsigned char*>(to.data()),
                             reinterpret_cast<const unsigned char*>(from.data()), static_cast<int>(from.size()));
    // A failed decode reports -1, hence an empty string.
    to.resize(std::max(size, 0));
    return to;
}

}  // namespace

std::string Encode(std::string_view bytes) { return Convert(EVP_EncodeBlock, bytes); }

std::string Decode(std::string_view text) {
    std::string bytes = Convert(EVP_DecodeBlock, text);
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;  // comes out as zeros
    // "QQ==" decodes to 3 bytes, of which 1 is kept; after a failed decode there is nothing to
    // cut.
    if (bytes.size() >= padding) bytes.erase(bytes.size() - padding);
    return bytes;
}

}  // namespace Tessane::Base64
