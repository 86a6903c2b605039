#include "foundation/database/Database.h"
#include "foundation/services/Logs.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStringDecoder>

namespace
{
// Script files come from editors of all kinds.
QString ReadScript(const QString &fileName)
{
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(QStringLiteral("The file \"%1\" could not be read: %2").arg(fileName, file.errorString()));
    const QByteArray bytes = file.readAll();
    if (const auto encoding = QStringConverter::encodingForData(bytes))
        return QStringDecoder(*encoding)(bytes);
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString text = utf8(bytes);
    return utf8.hasError() ? QString::fromLatin1(bytes) : text;
}

// Hands out the batches of a script one after the other.
class ScriptReader
{
public:
    explicit ScriptReader(const QString &script) : FLines(script.split(u'\n')) {}

    std::optional<TJexDatabase::ScriptBatch> Next(const TJexDatabase::Progress &progress)
    {
        TJexDatabase::ScriptBatch batch{FNumber + 1, 0, {}};
        bool hasText = false;
        while (FLine < FLines.size()) {
            QString line = FLines[FLine++];
            if (line.endsWith(u'\r'))
                line.chop(1);
            const QString trimmed = line.trimmed();
            if (trimmed.compare(u"GO", Qt::CaseInsensitive) == 0) {
                if (hasText)
                    break;
                batch.Text.clear();
                batch.Line = 0;
                continue;
            }
            if (trimmed.startsWith(u"--$MSG", Qt::CaseInsensitive)) {
                if (progress)
                    progress(trimmed.mid(6).trimmed());
                continue;
            }
            hasText = hasText || !trimmed.isEmpty();
            if (batch.Line == 0)
                batch.Line = int(FLine);
            else
                batch.Text += QStringLiteral("\r\n");
            batch.Text += line;
        }
        if (!hasText)
            return {};
        ++FNumber;
        return batch;
    }

private:
    QStringList FLines;
    qsizetype FLine = 0;
    int FNumber = 0;
};
} // namespace

void TJexDatabase::ExecuteScript(const QString &script, const std::function<void(const ScriptBatch &)> &onBatch,
                                 const Progress &progress)
{
    ScriptReader reader(script);
    while (const auto batch = reader.Next(progress)) {
        if (onBatch)
            onBatch(*batch);
        ExecuteCommandASynch(batch->Text);
    }
}

bool TJexDatabase::RunScriptFileMsg(const QString &fileName, const Progress &label, bool outputLog)
{
    if (!QFile::exists(fileName)) {
        const QString text =
            QStringLiteral("Unable to run SQL script file %1.  The file could not be located.").arg(fileName);
        if (FDisplayErrors)
            ShowText(text, mtWarning);
        throw ESQLError(text);
    }
    const Progress progress = [&](const QString &text) {
        LogMessage(text, label);
        ProcessMessages();
    };
    struct EmptyLabel {
        const Progress &Label;
        ~EmptyLabel()
        {
            if (Label)
                Label({});
        }
    } const emptyLabel{label};

    const QString script = ReadScript(fileName);
    if (!outputLog) {
        ExecuteScript(script, {}, progress);
        return true;
    }

    bool succeeded = true;
    const QString output = QFileInfo(FLogFileName).absoluteDir().filePath(QStringLiteral("OUTPUT.TXT"));
    ScriptReader reader(script);
    while (const auto batch = reader.Next(progress)) {
        LogMessage({});
        LogMessage(QStringLiteral("SQL -> ") + MaskSecrets(batch->Text));
        LogMessage({});
        QFile::remove(output);
        QString heading;
        try {
            ExecuteToFileMultipleRowSets(batch->Text, output);
        } catch (const Exception &) {
            succeeded = false;
            heading = QStringLiteral("[[Korvel Script Error]]");
        }
        LogFileAppend(output, heading);
    }
    QFile::remove(output);
    return succeeded;
}
