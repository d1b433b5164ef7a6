/*
 * Checks how requests are signed and how the purse and other bytes are packed for the server. Two
 * ciphers that differ only in their last argument show that a signature belongs to one login.
 * Packing is tested in both directions, against fixed texts and with broken input, which has to
 * end in a DataError instead of a wrong value.
 */
#include "game/data/wire/purse.h"
#include "game/server/codec.h"

#include <gmock/gmock.h>

using namespace game;

namespace {

const WireSettings Agreed{"0123456789012345", "salt", "::"};

struct Codec : testing::Test {
    const Cipher cipher{Agreed, "token", "42"};
    const Cipher otherLogin{Agreed, "token", "43"};
};

// The expected texts were made with the command-line tools openssl and md5sum.
TEST_F(Codec, SignsEveryValueAndPostsTheFirstOfEachKey)
{
    // The first a has no value and is passed over, so b leads and a follows with A. The second b
    // is not posted. A given number instead of a fresh one keeps the expected hashes fixed.
    Form form{{"a", std::nullopt}, {"b", "가"}, {"a", "A"}, {"b", "again"}, {"c", ""}};
    cipher.Sign(form, 123456789);

    EXPECT_EQ(GetParam(form), (Pairs{{"b", "가"},
                                     {"a", "A"},
                                     {"c", ""},
                                     {"proc", "true"},
                                     {"hash", "KH4+SlW71+ezZlAywIF69Q=="},
                                     {"hash2", "nU8AqOCGNY4FAyymMOnyMw=="},
                                     {"base128", "8ed4db3d73e3ebd123639965b08c173b"}}));
    EXPECT_TRUE(cipher.IsSigned(GetParam(form)));
}

TEST_F(Codec, AnAlteredFormIsNotSigned)
{
    Form form{{"count", "10"}, {"cat", "hat"}};
    cipher.Sign(form, Cipher::FirstNonce);
    // After count, cat, proc and hash, posted[4] is hash2. Even a number properly encrypted with
    // the same cipher may not take its place.
    const std::vector<std::function<void(Pairs&)>> alterations{
        [](Pairs& posted) { posted[0].second = "90"; },
        [](Pairs& posted) { std::swap(posted[0], posted[1]); },
        [](Pairs& posted) { posted.insert(posted.begin(), {"money", "1"}); },
        [](Pairs& posted) { posted.back().second[0] ^= 1; },
        [&](Pairs& posted) { posted[4].second = cipher.Encrypt("100000001"); },
        [](Pairs& posted) { posted.pop_back(); },
        [](Pairs& posted) { posted.clear(); },
    };
    for (const auto& alter : alterations) {
        Pairs posted = GetParam(form);
        alter(posted);
        EXPECT_FALSE(cipher.IsSigned(posted)) << testing::PrintToString(posted);
    }
    // Nothing is altered here; only the login differs.
    EXPECT_FALSE(otherLogin.IsSigned(GetParam(form)));
}

TEST_F(Codec, ThePurseTravelsAsWholeAmounts)
{
    // Covers the extremes: an amount beyond 64 bits, a fraction that is cut from 7.6 to 7, the
    // largest integer, which a double could not hold exactly, and a negative number.
    const DBData::Goods goods{.gold = 1e30, .diamond = 7.6, .majang = INT64_MAX, .key = -3};
    const std::string field = cipher.EncryptGoods(goods);

    auto data = FromMessagePack<DBData::GoodsData>(Decompress(FromBase64(field)));
    EXPECT_EQ(data.size(), std::get<shape::Record>(TypeOf<DBData::Goods>().shape).fields.size());
    EXPECT_EQ(cipher.Decrypt(data["link_coin"]), "");
    EXPECT_EQ(cipher.Decrypt(data["buff_coin"]), "0");
    EXPECT_TRUE(SameFields(cipher.DecryptGoods(field), {.gold = 1e30, .diamond = 7, .majang = INT64_MAX, .key = -3}));

    for (const std::string& gold : {cipher.Encrypt("inf"), cipher.Encrypt("12x"), std::string()}) {
        data["gold"] = gold;
        // Packs in the reverse order of the unpacking above, so that only the amount of gold is at
        // fault.
        EXPECT_THROW(cipher.DecryptGoods(ToBase64(Compress(ToMessagePack(data)))), DataError);
    }
}

TEST_F(Codec, AnyBytesComeBackAndBrokenOnesAreRefused)
{
    // Digests hardly repeat, so this is the input that compression cannot shrink, in contrast to
    // the long run of one letter.
    std::string noise;
    for (int i = 0; i < 300; ++i)
        noise += FromBase64(Md5Sum({std::to_string(i)}));
    for (const std::string& bytes : {std::string("x"), std::string(2, '\0'), noise, std::string(1 << 20, 'a')})
        EXPECT_EQ(cipher.DecryptPacked(cipher.EncryptPacked(bytes)), bytes);

    // The last two bytes add four characters when only two are there, so the copy reads what it
    // has just written and has to go byte by byte.
    EXPECT_EQ(Decompress(std::string("\x01"
                                     "ab"
                                     "\x40\x01")),
              "ababab");
    EXPECT_THROW(Decompress(Compress(std::string(1001, 'a')), 1000), DataError);
    // An empty block, one that ends too early, and a copy with nothing before it to copy from.
    for (const char* block : {"",
                              "\x05"
                              "ab",
                              "\x40\x01"})
        EXPECT_THROW(Decompress(block), DataError) << block;
    // Wrong padding, text after the padding, spaces and letters of another alphabet.
    for (const char* text : {"YQ=", "Y===", "YQ=a", "YQ==YQ==", "Y Q=", "    ", "YWJj----"})
        EXPECT_THROW(FromBase64(text), DataError) << text;
}

} // namespace
