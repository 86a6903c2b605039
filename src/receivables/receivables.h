#pragma once

class QString;

// The front door of invoicing and receivables. All other screens are opened by their loaders.

// The purchase orders of a profile's customer, to look after; the answer is the one that was chosen, or nothing.
QString ChoosePurchaseOrder(const QString &billingProfile, const QString &customerId);

// If the invoice lines of a paycheck's hours are void: whether to bill these again.
void OfferToBillHoursOf(int paycheck);

// "Add New Batch" for vouchers of payables, with a description to begin with: the key of the new one, or nothing.
QString NewVoucherBatch(const QString &description);
