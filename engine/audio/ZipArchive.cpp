/*
 * Unpacks a zip archive that lies in memory. UnpackZip finds the table of contents from the
 * archive's end and walks its entries; Content fetches each file, inflates it if needed and
 * compares its checksum before anything of it is written. The first failure throws and ends the
 * work, and files written before it stay.
 */
#include "engine/audio/ZipArchive.h"

#define ZLIB_CONST
#include <zlib.h>

namespace engine {

namespace {

constexpr std::uint32_t largestFile = 256 << 20; // bytes

// One line of the archive's table of contents.
struct Entry {
    std::string name;
    bool isPacked;
    std::uint32_t checksum, packedSize, size, start;
};

void Require(bool holds) {
    if (!holds) throw std::runtime_error("The zip archive is damaged");
}

Entry ReadEntry(ByteReader& table) {
    Entry entry;
    table.Skip(10);
    // Any method other than 0 is taken for deflate.
    entry.isPacked = table.Read<std::uint16_t>() != 0;
    table.Skip(4); // time and date
    entry.checksum = table.Read<std::uint32_t>();
    entry.packedSize = table.Read<std::uint32_t>();
    entry.size = table.Read<std::uint32_t>();
    auto nameLength = table.Read<std::uint16_t>();
    auto extraLength = table.Read<std::uint16_t>();
    auto commentLength = table.Read<std::uint16_t>();
    table.Skip(8); // disk and attributes
    entry.start = table.Read<std::uint32_t>();
    entry.name = AsText(table.ReadBytes(nameLength));
    // Leaves the reader at the start of the next entry.
    table.Skip(extraLength + commentLength);
    return entry;
}

Bytes Inflate(ByteView packed, std::uint32_t size) {
    // The size is only the archive's claim, and that much memory is taken before anything is
    // inflated.
    Require(size <= largestFile);
    Bytes bytes(size);
    z_stream stream = {};
    stream.next_in = packed.data();
    stream.avail_in = uInt(packed.size());
    stream.next_out = bytes.data();
    stream.avail_out = size;
    // Negative window bits mean bare deflate data, as zip files have no zlib header around it.
    Require(inflateInit2(&stream, -MAX_WBITS) == Z_OK);
    inflate(&stream, Z_FINISH); // the checksum tells how it went
    inflateEnd(&stream);
    return bytes;
}

Bytes Content(ByteView archive, const Entry& entry) {
    ByteReader reader(archive);
    // The lengths are read again here because the extra field may differ from the table's. The
    // packed size comes from the table, since the header before the data may leave it 0.
    reader.Seek(std::size_t(entry.start) + 26);
    auto nameLength = reader.Read<std::uint16_t>();
    auto extraLength = reader.Read<std::uint16_t>();
    reader.Skip(nameLength + extraLength);
    ByteView stored = reader.ReadBytes(entry.packedSize);
    Bytes bytes = entry.isPacked ? Inflate(stored, entry.size) : Bytes(stored.begin(), stored.end());
    Require(crc32_z(0, bytes.data(), bytes.size()) == entry.checksum);
    return bytes;
}

} // namespace

void UnpackZip(ByteView archive, const Path& folder) {
    // Searched from the back: the end record follows all files, whose own bytes may hold the same
    // mark.
    std::size_t end = AsText(archive).rfind("PK\5\6");
    Require(end != std::string_view::npos);
    ByteReader table(archive);
    table.Seek(end + 10);
    int count = table.Read<std::uint16_t>();
    table.Skip(4); // the table's size
    // The offset is read first, then jumped to; it counts from the start of the archive.
    table.Seek(table.Read<std::uint32_t>());
    for (int i = 0; i < count; ++i) {
        Entry entry = ReadEntry(table);
        // A folder's entry has no content to write.
        if (entry.name.ends_with('/')) continue;
        std::optional<Path> file = Inside(folder, entry.name);
        Require(file.has_value());
        if (FileResult written = WriteBytes(*file, Content(archive, entry)); !written) {
            throw std::runtime_error(entry.name + " could not be unpacked: " + written.Why());
        }
    }
}

} // namespace engine
