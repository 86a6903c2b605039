#pragma once

class Exception;
class QString;

// One document of a customer, from wherever it is listed.

bool ShowInvoiceDetails(const QString &invoice); // its lines, to void or adjust; true when something has changed
// The hours of an invoice or line that was just voided: does the user want to bill them again, corrected?
void OfferToBillAgain(const QString &invoice, const QString &line = {});
void ShowStoredInvoice(const QString &invoice); // as it was sent
// Stores the PDFs that have just gone out, each in a file of the invoice's name. Earlier copies stay as they were sent.
void KeepInvoices(const QStringList &invoices, const QString &folder);
// A credit or debit memo as it is printed, pending or posted.
void ShowMemo(const QString &document, const QString &printer = {});
void TellWhyNoReport(const QString &file, const Exception &error);
