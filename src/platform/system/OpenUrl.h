#pragma once

#include <QUrl>
#include <functional>

// Lets the system open an address with the program that the person uses for it: web pages, e-mail, telephone, folders.
// Other kinds of addresses, which could start a program, are refused. False when nothing was opened.
bool OpenUrl(const QUrl &url);
bool ExploreFolder(const QString &folder); // in the file manager

// Tests look here instead of opening anything.
extern std::function<bool(const QUrl &url)> OpenUrlHook;
