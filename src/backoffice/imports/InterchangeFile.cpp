#include "backoffice/imports/InterchangeFile.h"

#include "foundation/services/Files.h"
#include "platform/forms/CodePage.h"
#include "platform/system/SaveFile.h"

namespace
{
const QStringList Names = {"!TIMEACT",  "EMP",       "DATE",          "JOB",         "ITEM",  "NOTE",
                           "PROJ",      "DURATION",  "BILLINGSTATUS", "PITEM",       "BITEM", "REFERENCE",
                           "INVOICE_1", "INVOICE_2", "INVOICE_3",     "IS_CERTIFIED"};
constexpr char OfWeeks[] = "!WEEKS";
const QStringList ShortNames = {"!TIMEACT", "EMP", "DATE", "JOB", "PROJ", "PITEM", "DURATION", "BILLINGSTATUS"};

bool IsItem(const QString &line)
{
    return line.startsWith(u"TIMEACT", Qt::CaseInsensitive);
}

QString LongPayCode(const QString &code)
{
    const QString upper = code.toUpper();
    return upper == u"O/T" ? "OVER" : upper == u"D/T" ? "DOUBLE" : upper == u"RG" ? "HOUR" : upper;
}
} // namespace

QString HeaderOf(InterchangeForm form)
{
    switch (form) {
    case InterchangeForm::Short:
        return ShortNames.join('\t');
    case InterchangeForm::B:
        return Names.first(11).join('\t');
    case InterchangeForm::C:
        return Names.first(12).join('\t');
    case InterchangeForm::D:
        return Names.join('\t');
    default:
        return Names.first(10).join('\t');
    }
}

InterchangeForm FormOfHeader(const QString &firstLine)
{
    for (const auto form :
         {InterchangeForm::Short, InterchangeForm::D, InterchangeForm::C, InterchangeForm::B, InterchangeForm::A})
        if (firstLine.startsWith(HeaderOf(form), Qt::CaseInsensitive))
            return form;
    return InterchangeForm::Unknown;
}

QStringList SplitInterchangeLine(const QString &line)
{
    QStringList fields = line.split('\t');
    if (fields.last().isEmpty())
        fields.removeLast();
    for (QString &field : fields)
        if (field.startsWith('"') && field.endsWith('"'))
            field = field.mid(1, field.size() - 2);
    return fields;
}

QList<ImportLine> ReadInterchangeFile(const QString &file)
{
    QList<ImportLine> items;
    int number = 0;
    for (const QString &line : ReadTextFile(file).split('\n')) {
        ++number;
        if (IsItem(line))
            items.append({number, SplitInterchangeLine(line)});
    }
    return items;
}

void WriteInterchangeFile(const QString &file, InterchangeForm form, const QStringList &lines, bool givesWeeks)
{
    QStringList all = QStringList{HeaderOf(form)} + lines;
    if (givesWeeks)
        all << OfWeeks;
    SaveFile(file, (all.join("\r\n") + "\r\n").toUtf8());
}

bool GivesWeeks(const QString &file)
{
    return ReadTextFile(file).split('\n').contains(OfWeeks);
}

QString MakePelloctoIIF(const QString &file)
{
    if (!FileExists(file))
        return {};
    QStringList lines;
    for (const ImportLine &item : ReadInterchangeFile(file)) {
        const auto field = [&](int place) { return item.Values.value(place); };
        lines << QStringList{"TIMEACT", field(1), field(2), field(3), "",
                             "",        field(4), field(6), field(7), LongPayCode(field(5))}
                     .join('\t');
    }
    WriteInterchangeFile(file + ".iif", InterchangeForm::A, lines);
    return file + ".iif";
}
