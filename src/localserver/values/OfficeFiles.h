#pragma once

#include <string>
#include <string_view>

namespace korvelsql
{
// The readable text of documents that need more than a look at their bytes. Empty for a damaged one.

std::string WordProcessorText(std::string_view bytes); // .docx and .odt
std::string PdfText(std::string_view bytes);           // by pdftotext; without that program such files aren't searched

} // namespace korvelsql
