#pragma once

class QString;

// Chooses who gets a copy of a billing profile's invoices, among the addresses known at the customer. `present` are
// those of now, with semicolons between them. True when they were changed.
bool ChooseRecipients(const QString &customerId, const QString &billingProfile, const QString &present);
