#pragma once

#include <QString>
#include <optional>

// A prospect list is a saved selection of customers, divisions, contacts and orders for sales work. Lets the user
// change what it selects, or make a new one ("NEW"); the key of the list that was saved.
std::optional<QString> EditTobrinCriteria(const QString &list);
