#pragma once

#include <QString>
#include <QStringList>
#include <utility>

// The tabs of each role stand in TABROLES, a line for each: the name of a screen, or, with every field in double
// quotes, "IE", "caption","address" for a web page and "OM", "OC" or "DV" with caption and key for one order, career
// order or division.

QStringList RoleNames();
std::pair<int, int> GetRoleIndexes(const QString &role); // the keys of its lines; 0, 0 for an unknown one
QStringList TabLines(const QString &role);               // for "Personal" those of the user
QStringList TabFields(const QString &line);              // without their quotes
QStringList TabScreenNames();                            // the screens that can stand on a tab, sorted

inline constexpr char PersonalRole[] = "Personal";
