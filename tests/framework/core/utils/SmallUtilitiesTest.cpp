/*
 * Checks the small helpers for collections, bits, floats, archives, digests, scrambling and JSON,
 * each by direct calls. Archives are not compared byte for byte: Unpack reads them back with
 * libzip and gives the entries in their order, while it checks packing method and date on the way.
 * The scrambler tests need the engine fixture, because they load settings and look at the reported
 * problems.
 */
#include "framework/core/utils/BitwiseUtils.h"
#include "framework/core/utils/Collections.h"
#include "framework/core/utils/Crypto.h"
#include "framework/core/utils/CryptoSettings.h"
#include "framework/core/utils/FloatExtensions.h"
#include "framework/core/utils/Json.h"
#include "framework/core/utils/Packer.h"
#include "tests/support/engine/EngineTest.h"

#include <thread>
#include <zip.h>

namespace Tessane {
namespace {

using testing::ElementsAre;

// Dates in a zip archive begin with 1980, so an entry dated before 1981 counts as undated.
constexpr std::time_t StartOf1981 = 347'155'200;

// Fails the test unless the archive is sound and all its entries are undated and packed by `method`.
Packer::Entries Unpack(const std::string& bytes, int method) {
    // The source reads straight from `bytes` without owning them, so they must outlive the
    // archive. ZIP_CHECKCONS adds stricter checks of its structure.
    zip_t* archive =
        zip_open_from_source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), ZIP_CHECKCONS, nullptr);
    EXPECT_TRUE(archive && !bytes.empty());
    Packer::Entries entries;
    for (int index = 0; index < zip_get_num_entries(archive, 0); ++index) {
        zip_stat_t status;
        zip_stat_index(archive, index, 0, &status);
        std::string content(status.size, '\0');
        zip_file_t* file = zip_fopen_index(archive, index, 0);
        zip_fread(file, content.data(), content.size());
        // An error met while reading comes out here as a result other than 0.
        EXPECT_EQ(zip_fclose(file), 0);
        // Empty entries are exempt, as there is nothing in them to pack.
        EXPECT_TRUE(content.empty() || status.comp_method == method) << status.name;
        EXPECT_LT(status.mtime, StartOf1981) << "with the time of packing, each build would rename every bundle";
        entries.emplace_back(status.name, content);
    }
    // Frees the archive without writing anything back.
    zip_discard(archive);
    return entries;
}

}  // namespace

TEST(Collections, RemoveAllAsksOnceForEachEntry) {
    // 1 and 2 are neighbours and 4 is the last, so a walk that skips an entry or runs too far
    // after a removal would show.
    std::map<int, char> map{{1, 'a'}, {2, 'a'}, {3, 'b'}, {4, 'c'}};
    int asked = 0;
    // `++asked` is above 0 and so leaves the answer to the second half.
    RemoveAll(map, [&](int key, char value) { return ++asked && (value == 'a' || key == 4); });
    EXPECT_THAT(map, ElementsAre(std::pair(3, 'b')));
    EXPECT_EQ(asked, 4);
}

TEST(Collections, IndexOfGivesTheFirstMatch) {
    const auto isEven = [](int number) { return number % 2 == 0; };
    EXPECT_EQ(IndexOf(std::vector{1, 2, 4}, isEven), 1);
    EXPECT_EQ(IndexOf(std::vector<int>(), isEven), -1);
}

TEST(BitwiseUtils, CountsIndexesModulo32) {
    // Index 33 is bit 1, which is set in 2, and index 32 is bit 0, which is not. Below, clearing
    // bit 33 of 7 (binary 111) gives 5 (101).
    EXPECT_TRUE(BitwiseUtils::GetBit(2, 33));
    EXPECT_FALSE(BitwiseUtils::GetBit(2u, 32));
    EXPECT_TRUE(BitwiseUtils::GetBit(-1, 31));
    EXPECT_EQ(BitwiseUtils::SetBit(0, 31, true), INT32_MIN);
    EXPECT_EQ(BitwiseUtils::SetBit(7u, 33, false), 5u);
    EXPECT_EQ(BitwiseUtils::SetBit(5u, 1, false), 5u);
}

TEST(FloatExtensions, AlmostEqualsIncludesTheBound) {
    // 1, 1.5 and 0.5 are exact as floats, so the difference is the bound itself.
    EXPECT_TRUE(FloatExtensions::AlmostEquals(1, 1.5f, 0.5f));
    EXPECT_FALSE(FloatExtensions::AlmostEquals(1, 1.002f, 0.001f));
    EXPECT_FALSE(FloatExtensions::AlmostEquals(NAN, 1, 1));
}

TEST(Packer, ArchivesReadBackInTheirOrder) {
    // The names are not in alphabetical order, so sorting would show. The others try a name beyond
    // ASCII, an empty entry, and a zero byte within the content.
    const Packer::Entries entries{{"z.txt", std::string(100'000, 'z')}, {"ä/empty", ""}, {"a.bin", {'\0', '\xFF'}}};
    EXPECT_EQ(Unpack(Packer::CreateZip(entries, CompressionLevel::NoCompression), ZIP_CM_STORE), entries);
    for (const auto level : {CompressionLevel::Optimal, CompressionLevel::Fastest}) {
        const std::string bytes = Packer::CreateZip(entries, level);
        EXPECT_EQ(Unpack(bytes, ZIP_CM_DEFLATE), entries);
        // 100'000 equal letters shrink to very little. The bound proves that the fastest level
        // compresses too.
        EXPECT_LT(bytes.size(), 2000u);
    }
    EXPECT_THAT(Unpack(Packer::CreateZip("log.txt", "", CompressionLevel::Optimal), ZIP_CM_DEFLATE),
                ElementsAre(testing::Pair("log.txt", "")));
    // No entries still make a valid archive, since Unpack refuses empty bytes.
    EXPECT_THAT(Unpack(Packer::CreateZip({}, CompressionLevel::Optimal), ZIP_CM_DEFLATE), ElementsAre());
}

TEST(Packer, AFailureGivesNoBytes) {
    EXPECT_EQ(Packer::CreateZip("", "text", CompressionLevel::Optimal), "");
    EXPECT_EQ(Packer::CreateZip({{"twice", "a"}, {"twice", "b"}}, CompressionLevel::Optimal), "");
}

TEST(Crypto, GivesThePublishedDigests) {
    EXPECT_EQ(Crypto::GenerateMd5({}), "d41d8cd98f00b204e9800998ecf8427e");
    // Start 2 and length 3 pick "abc" out of the text, so this is the digest of "abc".
    EXPECT_EQ(Crypto::GenerateMd5("--abc-", 2, 3), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Crypto::GenerateSha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");

    const std::string md5 = Crypto::GenerateMd5ByteArray("-abc", 1, 3);
    EXPECT_TRUE(Crypto::IsMd5Matching(md5, "abc-", 0, 3));
    EXPECT_FALSE(Crypto::IsMd5Matching(md5, "abd"));
    // A digest of 15 bytes in place of 16 is no match, even though all of them agree.
    EXPECT_FALSE(Crypto::IsMd5Matching(md5.substr(0, 15), "abc"));
    EXPECT_THROW(Crypto::GenerateMd5("abc", 1, 3), std::out_of_range);
    // A start past the end is an error even for a length of 0.
    EXPECT_THROW(Crypto::GenerateMd5("abc", 4, 0), std::out_of_range);
}

using Scrambler = EngineTest;

TEST_F(Scrambler, TakesTheKeyOfTheSettingsInPlaceOfZero) {
    const auto settings = CryptoSettings::Load();
    ASSERT_TRUE(settings);
    // The temporary thread is joined at the end of the statement, so the settings outlive it. They
    // are loaded beforehand and handed in, so the work itself can run off the main thread.
    std::jthread([&] {
        // 0x20 is the bit by which small and capital ASCII letters differ: 'a' 0x61 becomes 'A'
        // 0x41.
        EXPECT_EQ(Crypto::EncryptDecrypt("ab", 0x20, *settings), "AB");
        const std::string scrambled = Crypto::EncryptDecrypt("ab", 0, *settings);
        EXPECT_NE(scrambled, "ab");
        // Scrambling twice with the same key gives the text back. Naming the key here proves that
        // 0 stood for it.
        EXPECT_EQ(Crypto::EncryptDecrypt(scrambled, settings->Key, *settings), "ab");
    });
}

TEST_F(Scrambler, NeverPassesTextThroughForLackOfAKey) {
    // Settings made without a key report the problem at once, and using them then throws instead
    // of giving the text back unchanged.
    const CryptoSettings withoutKey;
    EXPECT_THAT(Problems(), ElementsAre(testing::HasSubstr("other than 0")));
    EXPECT_THROW(Crypto::EncryptDecrypt("ab", 0, withoutKey), std::invalid_argument);
}

TEST(Json, ReadsIntoPlainMapsAndLists) {
    const auto map = Json::Deserialize<Json::Map>(
        R"({"list": [9007199254740993, 1.0, "é", true, null, 18446744073709551615], "inner": {"empty": {}}})");
    // The map keeps the order of the text, which is why front and back can be used below.
    ASSERT_THAT(map.value(), ElementsAre(testing::Key("list"), testing::Key("inner")));
    const auto& list = std::get<Json::List>(map->front().second.Value);
    ASSERT_EQ(list.size(), 6u);
    EXPECT_EQ(std::get<std::int64_t>(list[0].Value), 9007199254740993);
    EXPECT_EQ(std::get<double>(list[1].Value), 1);
    EXPECT_EQ(std::get<std::string>(list[2].Value), "é");
    EXPECT_TRUE(std::get<bool>(list[3].Value));
    EXPECT_TRUE(list[4].As<std::monostate>());
    // Too large for a signed 64-bit integer, the number becomes a double and is rounded to 2^64.
    // The first one, 2^53 + 1, stays exact as an integer.
    EXPECT_EQ(std::get<double>(list[5].Value), 0x1p64);
    const Json::Object& inner = map->back().second;
    EXPECT_TRUE(inner.Find("empty")->As<Json::Map>()->empty());
    // Find looks only in the object itself, not in the one around it.
    EXPECT_FALSE(inner.Find("list"));
}

TEST(Json, GivesNoneForAnotherTypeOrAFaultyText) {
    for (const char* text : {"[]", "null", "", "{", "{} x"}) EXPECT_FALSE(Json::Deserialize<Json::Map>(text)) << text;
    // Nesting this deep must give no value instead of using up the stack.
    EXPECT_FALSE(Json::Deserialize<Json::List>(std::string(100'000, '[')));
}

}  // namespace Tessane
