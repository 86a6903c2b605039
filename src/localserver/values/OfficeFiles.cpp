#include "localserver/values/OfficeFiles.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <unistd.h>
#include <zip.h>

namespace korvelsql
{
namespace
{
constexpr std::size_t mostText = 32 << 20; // a small file can unpack to a huge one

struct CloseArchive {
    void operator()(zip_t *archive) const { zip_discard(archive); }
};
struct CloseFile {
    void operator()(zip_file_t *file) const { zip_fclose(file); }
    void operator()(std::FILE *file) const { pclose(file); }
};

std::string Part(zip_t *archive, const char *name)
{
    const std::unique_ptr<zip_file_t, CloseFile> file(zip_fopen(archive, name, 0));
    std::string text;
    std::array<char, 65536> piece;
    zip_int64_t count = 0;
    while (file && text.size() < mostText && (count = zip_fread(file.get(), piece.data(), piece.size())) > 0)
        text.append(piece.data(), static_cast<std::size_t>(count));
    return text;
}

// A word may be cut by tags that only format it. Paragraphs, tabs and line breaks part words.
std::string WithoutTags(std::string_view source)
{
    static constexpr std::array parting = {"w:p",    "w:tab",    "w:br",   "w:cr",           "text:p",
                                           "text:h", "text:tab", "text:s", "text:line-break"};
    std::string text;
    for (std::size_t at = 0; at < source.size();) {
        const std::size_t tag = std::min(source.find('<', at), source.size());
        text += source.substr(at, tag - at);
        const std::size_t end = source.find('>', tag);
        if (end == std::string_view::npos)
            break;
        std::string_view name = source.substr(tag + 1, end - tag - 1);
        if (name.starts_with('/'))
            name.remove_prefix(1);
        name = name.substr(0, name.find_first_of(" /"));
        if (std::ranges::find(parting, name) != parting.end())
            text += '\n';
        at = end + 1;
    }
    return text;
}

} // namespace

std::string WordProcessorText(std::string_view bytes)
{
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t *source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    const std::unique_ptr<zip_t, CloseArchive> archive(source ? zip_open_from_source(source, ZIP_RDONLY, &error)
                                                              : nullptr);
    if (!archive) {
        if (source)
            zip_source_free(source);
        return {};
    }
    for (const char *part : {"word/document.xml", "content.xml"})
        if (const std::string text = Part(archive.get(), part); !text.empty())
            return WithoutTags(text);
    return {};
}

std::string PdfText(std::string_view bytes)
{
    std::string name = "/tmp/korvel-XXXXXX"; // readable by its owner alone
    const int file = mkstemp(name.data());
    if (file < 0)
        return {};
    const bool written = write(file, bytes.data(), bytes.size()) == static_cast<ssize_t>(bytes.size());
    close(file);
    std::string text;
    if (written) {
        const std::unique_ptr<std::FILE, CloseFile> reader( // others wait meanwhile: a drawing may take it minutes
            popen(("timeout 20 pdftotext -q -enc UTF-8 " + name + " - 2>/dev/null").c_str(), "r"));
        std::array<char, 65536> piece;
        for (std::size_t count;
             reader && text.size() < mostText && (count = std::fread(piece.data(), 1, piece.size(), reader.get())) > 0;)
            text.append(piece.data(), count);
    }
    unlink(name.c_str());
    return text;
}

} // namespace korvelsql
