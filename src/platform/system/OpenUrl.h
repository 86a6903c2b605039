#pragma once

#include <QUrl>
#include <functional>

class TAppExec;

// Lets the system open an address with the program that the person uses for it: web pages, e-mail, telephone, folders.
// Other kinds of addresses, which could start a program, are refused. False when nothing was opened.
[[nodiscard]] bool OpenUrl(const QUrl &url);
bool ShowTextFile(const QString &file); // one of ours (".txt"), in the text editor

// A document or a picture in the program for its kind; false when there is none. It may come from a stranger: programs
// and scripts are refused with an Exception. Many desktops know only later that there is no program: then the user is
// told so, or what the caller has to say otherwise.
[[nodiscard]] bool OpenDocument(const QString &file, const QString &otherwise = {});

// The same for a command that does nothing else: an Exception tells what couldn't be opened.
void ShowUrl(const QUrl &url);
void ShowFolder(const QString &folder); // in the file manager
void ShowDocument(const QString &file);

// Starts a command of the desktop ("xdg-open"), which says only by its exit code whether there is a program. Some
// desktops show the document within it: how that ends is no matter.
void LetDesktopOpen(TAppExec &opener, const std::function<void()> &notOpened);

// Tests look here instead of opening anything.
extern std::function<bool(const QUrl &url)> OpenUrlHook;
