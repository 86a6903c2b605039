#pragma once

#include <QStringList>
#include <memory>

class Hunspell;

// The dictionary of the office programs.
class Speller
{
public:
    explicit Speller(const QString &language = QStringLiteral("en_US"));
    ~Speller();

    bool Active() const { return FHunspell != nullptr; } // false: the dictionary is not installed
    bool Check(const QString &word) const;               // true when it is spelt correctly
    QStringList Suggest(const QString &word) const;

private:
    QByteArray Encoded(const QString &word) const;
    std::unique_ptr<Hunspell> FHunspell;
    bool FIsUtf8 = false;
};
