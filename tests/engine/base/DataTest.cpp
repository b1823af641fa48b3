/*
 * Checks the tools that work on bytes: reading and writing in both byte orders, digests, Base64,
 * percent encoding, encryption, signatures and ids. Fixed results are used where other programs
 * must agree on the bytes, and round trips where the two directions must match. Broken input is
 * expected to give an empty result or false, except in ByteReader, which throws BytesEnded.
 */
#include "engine/base/Base64.h"
#include "engine/base/Cipher.h"
#include "engine/base/Guid.h"
#include "engine/base/Hash.h"
#include "engine/base/PercentEncoding.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Bytes, ReadsWhatWasWrittenInBothOrders) {
    for (std::endian order : {std::endian::little, std::endian::big}) {
        ByteWriter writer(order);
        writer.Write(std::int16_t{-2});
        writer.Write(1.5f);
        writer.Write(std::uint64_t{1} << 40);
        writer.WriteText(std::string(300, 'x'));
        // -2 is 0xfffe, so its low byte 0xfe comes first only in little endian.
        EXPECT_EQ(writer.bytes[0], order == std::endian::little ? 0xfe : 0xff);
        ByteReader reader(writer.bytes, order);
        EXPECT_EQ(reader.Read<std::int16_t>(), -2);
        EXPECT_EQ(reader.Read<float>(), 1.5f);
        EXPECT_EQ(reader.Read<std::uint64_t>(), std::uint64_t{1} << 40);
        EXPECT_EQ(reader.ReadText().size(), 300u);
        EXPECT_EQ(reader.Remaining(), 0u);
    }
}

TEST(Bytes, NeverReadsPastTheEnd) {
    // The first five bytes are a length in groups of seven bits: 4 * 7 + 4 bits, all set, make
    // 4294967295, far more than the single byte left.
    Bytes data = {0xff, 0xff, 0xff, 0xff, 0x0f, 1};
    ByteReader reader(data);
    EXPECT_THROW(reader.Read<std::uint64_t>(), BytesEnded);
    EXPECT_EQ(reader.Position(), 0u) << "a failed read takes nothing";
    EXPECT_THROW(reader.ReadText(), BytesEnded) << "a text of 4 GB";
    // Added to a position this count could wrap round to a small one, and it must still be
    // refused.
    EXPECT_THROW(reader.Skip(std::numeric_limits<std::size_t>::max()), BytesEnded);
    EXPECT_THROW(reader.Seek(7), BytesEnded);
}

TEST(Hash, GivesTheDigitsThatServersExpect) {
    EXPECT_EQ(Md5("0123456789abcdefgh_ABC_2024-3-7-9"), "0daf3601a2d219cf00db9e3bfc11f618");
    EXPECT_EQ(Sha1("abc"), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    EXPECT_EQ(Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(Base64, ReadsBackWhatItWritesAndNothingElse) {
    EXPECT_EQ(ToBase64(""), "");
    EXPECT_EQ(ToBase64("f"), "Zg==");
    EXPECT_EQ(ToBase64("fo"), "Zm8=");
    EXPECT_EQ(ToBase64("foob"), "Zm9vYg==");
    Bytes all(256);
    for (int i = 0; i < 256; ++i) all[i] = static_cast<std::uint8_t>(i);
    EXPECT_EQ(FromBase64(ToBase64(all)), all);
    for (const char* broken : {"Zg=", "Zg", "Zm 9vYg==", "Zm9v\n", "Z===", "Zg==Zg==", "Zm-_", "=", "===="})
        EXPECT_FALSE(FromBase64(broken)) << broken;
}

TEST(PercentEncoding, LeavesLettersDigitsAndFourMarks) {
    // The space becomes %20 and not +, and é gives its two UTF-8 bytes.
    EXPECT_EQ(PercentEncode("aZ09-._~ +/&é"), "aZ09-._~%20%2B%2F%26%C3%A9");
    EXPECT_EQ(PercentDecode("a%20%c3%A9%2"), "a é%2");
}

TEST(Cipher, EncryptsAsTheServerDecrypts) {
    ByteView key = AsBytes("0x0123456789abcd");
    ByteView salt = AsBytes("abcdefghijklmnop");
    Bytes encrypted = EncryptAes(AsBytes("{\"a\":\"b\"}"), key, salt);
    EXPECT_EQ(ToBase64(encrypted), "J6yEuyDIo4YDHAAVLLAOBA==");
    EXPECT_EQ(AsText(DecryptAes(encrypted, key, salt).value()), "{\"a\":\"b\"}");
    // 15 bytes are no whole AES block of 16 any more.
    encrypted.pop_back();
    EXPECT_FALSE(DecryptAes(encrypted, key, salt));
}

TEST(Cipher, OneChangedByteMakesASignatureInvalid) {
    RsaKeys keys = NewRsaKeys();
    Bytes data(AsBytes("receipt").begin(), AsBytes("receipt").end());
    Bytes signature = SignRsa(data, keys.privateKey);
    EXPECT_TRUE(CheckRsa(data, signature, keys.publicKey));
    EXPECT_FALSE(CheckRsa(data, signature, NewRsaKeys().publicKey));
    EXPECT_FALSE(CheckRsa(data, signature, "no key"));
    EXPECT_FALSE(CheckRsa(data, signature, ""));
    data[3] ^= 1;
    EXPECT_FALSE(CheckRsa(data, signature, keys.publicKey));
    // The same flip again restores the data, so that next only the signature is wrong.
    data[3] ^= 1;
    signature[0] ^= 1;
    EXPECT_FALSE(CheckRsa(data, signature, keys.publicKey));
}

TEST(Guid, HasItsTextAndItsStoredForm) {
    const char* text = "01234567-89ab-cdef-0123-456789abcdef";
    Guid guid = Guid::Parse(text).value();
    EXPECT_EQ(guid.Text(), text);
    EXPECT_EQ(Guid::Parse("{01234567-89AB-CDEF-0123-456789ABCDEF}"), guid);
    // The first group is stored with its bytes reversed, so 01234567 begins with 67, while the
    // group 0123 at place 8 keeps the order of the text.
    EXPECT_EQ(guid.ToStored()[0], 0x67);
    EXPECT_EQ(guid.ToStored()[8], 0x01);
    EXPECT_EQ(Guid::FromStored(guid.ToStored()), guid);
    // The last one has 32 digits and four hyphens as it should, but the hyphens stand in the wrong
    // places.
    for (const char* broken :
         {"", "01234567-89ab-cdef-0123-456789abcde", "01234567-89ab-cdef-0123-456789abcdeg",
          "0123456789ab-cdef-0123-4567-89abcdef"})
        EXPECT_FALSE(Guid::Parse(broken)) << broken;
    EXPECT_NE(NewGuid(), NewGuid());
}

} // namespace engine
