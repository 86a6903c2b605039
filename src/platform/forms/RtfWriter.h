#pragma once
#include "platform/forms/RtfReader.h"

// Writes a document as rich text that word processors open.
QByteArray WriteRtf(const QTextDocument &document, const RtfPage &page = {});
