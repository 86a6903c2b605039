#pragma once

#include <QStringList>

constexpr int InvoicesAtOnce = 400; // whose keys a procedure takes in one text

// Sends the invoices of a print run by e-mail, each as the PDF of its name in the folder, after a look at the messages.
void SendInvoices(const QStringList &invoices, int printRun, const QString &folder);
