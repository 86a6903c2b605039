#pragma once

class Exception;
class QString;

// One document of a customer, from wherever it is listed.

bool ShowInvoiceDetails(const QString &invoice); // its lines, to void or adjust; true when something has changed
void ShowStoredInvoice(const QString &invoice);  // as it was sent
void ShowMemo(const QString &document);          // a credit or debit memo as it is printed, pending or posted
void TellWhyNoReport(const QString &file, const Exception &error);
