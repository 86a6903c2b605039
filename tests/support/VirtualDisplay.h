#pragma once

#include <QProcess>
#include <QStringList>

// A display without a screen, with a window manager: programs run on it as on a desk, by mouse and keys.
class VirtualDisplay
{
public:
    VirtualDisplay();
    ~VirtualDisplay();

    static QString Missing(); // the tool that this machine lacks for it; empty when all are there
    bool Start();

    QProcessEnvironment Environment;                                          // for the programs on it
    QString Tool(const QString &program, const QStringList &arguments) const; // what it has said
    bool Window(const QString &title) const; // waits for a window whose title holds the text, and for its picture
    QString ActiveWindow() const;            // its number
    QString Title(const QString &window) const;
    void Keys(const QStringList &keys) const; // "alt+e", "Return"
    void Type(const QString &text, const QStringList &then = {}) const;
    void Click(int x, int y) const;
    void Picture(const QString &name) const; // build/pictures/NAME.png

private:
    QProcess FDisplay, FManager;
};
