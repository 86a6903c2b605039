#include "platform/system/Speller.h"

#include <QCoreApplication>
#include <QFile>
#include <hunspell/hunspell.hxx>

Speller::Speller(const QString &language)
{
    for (const QString &folder :
         {QCoreApplication::applicationDirPath() + QStringLiteral("/dictionaries/"),
          QStringLiteral("/usr/share/hunspell/"), QStringLiteral("/usr/share/myspell/dicts/")}) {
        const QString name = folder + language;
        if (QFile::exists(name + QStringLiteral(".aff")) && QFile::exists(name + QStringLiteral(".dic"))) {
            FHunspell = std::make_unique<Hunspell>(QFile::encodeName(name + QStringLiteral(".aff")).constData(),
                                                   QFile::encodeName(name + QStringLiteral(".dic")).constData());
            FIsUtf8 = FHunspell->get_dict_encoding() == "UTF-8";
            return;
        }
    }
}

Speller::~Speller() = default;

QByteArray Speller::Encoded(const QString &word) const
{
    // Dictionaries know the straight apostrophe only.
    const QString plain = QString(word).replace(QChar(0x2019), u'\'');
    return FIsUtf8 ? plain.toUtf8() : plain.toLatin1();
}

bool Speller::Check(const QString &word) const
{
    if (!FHunspell)
        return false;
    if (FHunspell->spell(Encoded(word).toStdString()))
        return true;
    // The dictionary has "resume" for "résumé": nobody types an accent by mistake.
    QString plain = word.normalized(QString::NormalizationForm_D);
    plain.removeIf([](QChar c) { return c.isMark(); });
    return plain.size() < word.normalized(QString::NormalizationForm_D).size() &&
           FHunspell->spell(Encoded(plain).toStdString());
}

QStringList Speller::Suggest(const QString &word) const
{
    QStringList suggestions;
    if (FHunspell)
        for (const std::string &suggestion : FHunspell->suggest(Encoded(word).toStdString()))
            suggestions.append(FIsUtf8 ? QString::fromStdString(suggestion) : QString::fromLatin1(suggestion.c_str()));
    return suggestions;
}
