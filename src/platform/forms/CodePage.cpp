#include "platform/forms/CodePage.h"
#include "platform/Exception.h"
#include <QFile>
#include <QStringDecoder>
#include <iconv.h>

static QString FromIconv(const QByteArray &bytes, const char *name)
{
    const iconv_t converter = iconv_open("UTF-16LE", name);
    if (converter == iconv_t(-1))
        return QString::fromLatin1(bytes);
    QString text(bytes.size() + 1, QChar());
    char *from = const_cast<char *>(bytes.data()), *to = reinterpret_cast<char *>(text.data());
    std::size_t left = std::size_t(bytes.size()), room = std::size_t(text.size()) * 2;
    while (left > 0 && iconv(converter, &from, &left, &to, &room) == std::size_t(-1) && left > 0 && room >= 2) {
        *to++ = '?'; // a byte that the code page lacks
        *to++ = 0;
        room -= 2;
        ++from;
        --left;
    }
    iconv_close(converter);
    text.truncate((to - reinterpret_cast<char *>(text.data())) / 2);
    return text;
}

QString DecodeCodePage(const QByteArray &bytes, int codePage)
{
    if (const auto marked = QStringConverter::encodingForData(bytes); marked && codePage == 0)
        return QStringDecoder(*marked).decode(bytes);
    if (codePage == 0 || codePage == 65001) {
        QStringDecoder decoder(QStringDecoder::Utf8);
        const QString text = decoder.decode(bytes);
        if (!decoder.hasError())
            return text;
        codePage = 1252;
    }
    const bool plain = std::all_of(bytes.begin(), bytes.end(), [](char c) { return uchar(c) < 0x80; });
    if (plain)
        return QString::fromLatin1(bytes);
    return FromIconv(bytes, codePage == 10000 ? "MACINTOSH" : "CP" + QByteArray::number(codePage));
}

QString ReadTextFile(const QString &name)
{
    QFile file(name);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(name + QStringLiteral(": ") + file.errorString());
    return DecodeCodePage(file.readAll(), 0)
        .replace(QLatin1StringView("\r\n"), QLatin1StringView("\n"))
        .replace(u'\r', u'\n');
}

int CodePageOfCharset(int charset)
{
    switch (charset) {
    case 77:
        return 10000;
    case 128:
        return 932;
    case 129:
        return 949;
    case 134:
        return 936;
    case 136:
        return 950;
    case 161:
        return 1253;
    case 162:
        return 1254;
    case 163:
        return 1258;
    case 177:
        return 1255;
    case 178:
        return 1256;
    case 186:
        return 1257;
    case 204:
        return 1251;
    case 222:
        return 874;
    case 238:
        return 1250;
    default:
        return 0;
    }
}

QString AsTyped(QString text)
{
    text.remove(u'\u200b');
    for (char16_t joined = 0xfb00; joined <= 0xfb06; ++joined)
        text.replace(QChar(joined), QString(QChar(joined)).normalized(QString::NormalizationForm_KC));
    return text;
}
