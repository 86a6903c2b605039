#include "foundation/services/Logs.h"

#include <QRegularExpression>

namespace
{
// Names of columns, keys and procedures that go with a secret, or with what is a person's own affair.
bool NamesSecret(QStringView text)
{
    static const QRegularExpression secret(
        QStringLiteral(
            "passw|pwd|secret|token|apikey|api_key|authkey|auth_?pin|accesskey|privatekey|encryptionkey|addlogin|social_?security|account_?number|bankrtn|birth_?da"),
        QRegularExpression::CaseInsensitiveOption);
    return secret.match(text).hasMatch();
}

// A social security number, wherever it stands: searches name no column.
bool IsPersonal(QStringView text)
{
    static const QRegularExpression number(QStringLiteral("^'[%_]?\\d{3}[- ]?\\d{2}[- ]?\\d{4}[%_]?'$"));
    return number.match(text).hasMatch();
}

// A configuration key that holds a secret: its name is none, its value is.
bool IsSecretKey(QStringView text)
{
    static const QRegularExpression keyName(QStringLiteral("^[A-Za-z0-9_ ]+(\\\\[A-Za-z0-9_ ]+)+$"));
    return keyName.match(text).hasMatch() && NamesSecret(text);
}

// Walks through a statement and tells of each text whether it may be a secret. In a statement that only reads or
// changes rows that is a text which belongs to a column of such a name; in any other it is every text.
class SecretFinder
{
public:
    explicit SecretFinder(const QString &statement)
    {
        static const QRegularExpression rowsOnly(
            QStringLiteral("^\\s*(SET ARITHABORT ON\\s+)?(SELECT|INSERT|UPDATE|DELETE)\\b"),
            QRegularExpression::CaseInsensitiveOption);
        static const QRegularExpression more(QStringLiteral("\\b(EXEC|EXECUTE|DECLARE|LOGIN)\\b"),
                                             QRegularExpression::CaseInsensitiveOption);
        FAll = !statement.contains(rowsOnly) || statement.contains(more);
        for (auto match = Tokens().globalMatch(statement); match.hasNext() && !FAll;) {
            const QString token = match.next().captured();
            FAll = token.startsWith(u'\'') && IsSecretKey(Inner(token));
        }
    }

    static const QRegularExpression &Tokens()
    {
        static const QRegularExpression tokens(
            QStringLiteral("'(?:[^']|'')*+'?|--[^\\r\\n]*|/\\*.*?\\*/|\\[[^\\]]*\\]|[\\w@#$]+|[(),]"),
            QRegularExpression::DotMatchesEverythingOption);
        return tokens;
    }

    static QStringView Inner(QStringView text)
    {
        return text.mid(1, text.size() - (text.size() > 1 && text.endsWith(u'\'') ? 2 : 1));
    }

    bool IsSecret(QStringView text)
    {
        const QStringView inner = Inner(text);
        if (inner.trimmed().isEmpty() || IsSecretKey(inner))
            return false;
        return FAll || StandsWithSecret() || NamesSecret(inner);
    }

    void Pass(QStringView token)
    {
        const auto is = [token](QStringView word) { return token.compare(word, Qt::CaseInsensitive) == 0; };
        Level &level = FLevels.back();
        if (token == u'(') {
            const bool secret = StandsWithSecret();
            FLevels.append({secret, secret, 0});
        } else if (token == u')') {
            if (FLevels.size() > 1)
                FLevels.removeLast();
        } else if (token == u',') {
            level.Secret = level.Around;
            ++level.Item;
        } else if (is(u"AND") || is(u"OR") || is(u"WHERE") || is(u"SET")) {
            level.Secret = level.Around;
        } else if (is(u"SELECT") && !FInValues && FColumns.contains(true)) {
            FAll = true; // the rows come from a query: which text goes where is not known
        } else if (is(u"INSERT") || is(u"UPDATE") || is(u"DELETE")) {
            FLevels = {{}};
            FColumns.clear();
            FInValues = false;
            FInserts = is(u"INSERT");
        } else if (is(u"VALUES")) {
            FInValues = FInserts;
            FLevels = {{}};
        } else if (FInserts && !FInValues && FLevels.size() == 2) {
            FColumns.append(NamesSecret(token));
        } else if (NamesSecret(token)) {
            level.Secret = true;
        }
    }

private:
    bool StandsWithSecret() const
    {
        return FLevels.back().Secret || (FInValues && FLevels.size() == 2 && FColumns.value(FLevels[1].Item));
    }

    struct Level { // of parentheses
        bool Around = false;
        bool Secret = false;
        qsizetype Item = 0;
    };
    QList<Level> FLevels = {{}};
    QList<bool> FColumns; // of an INSERT, in their order
    bool FInserts = false, FInValues = false, FAll = false;
};
} // namespace

QString MaskSecrets(const QString &statement)
{
    if (!statement.contains(u'\'')) // only texts are masked; the long statements of bulk inserts have none
        return statement;
    const bool namesSecret = NamesSecret(statement);
    SecretFinder finder(statement);
    QString masked;
    qsizetype end = 0;
    for (auto match = SecretFinder::Tokens().globalMatch(statement); match.hasNext();) {
        const auto found = match.next();
        const QStringView token = found.capturedView();
        if (!token.startsWith(u'\'')) {
            finder.Pass(token);
        } else if (IsPersonal(token) || (namesSecret && finder.IsSecret(token))) {
            masked += QStringView(statement).mid(end, found.capturedStart() - end);
            masked += token.size() > 1 && token.endsWith(u'\'') ? u"'***'" : u"'***";
            end = found.capturedEnd();
        }
    }
    return masked.append(QStringView(statement).mid(end));
}

QString MaskOptions(const QString &commandLine)
{
    static const QRegularExpression secret(QStringLiteral("(-(?:PASSWORD|SAPWD)=)(\"[^\"]*\"?|\\S*)"),
                                           QRegularExpression::CaseInsensitiveOption);
    return QString(commandLine).replace(secret, QStringLiteral("\\1********"));
}
