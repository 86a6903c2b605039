#pragma once

#include <QString>

// Where a vendor's money goes.

// The list of his addresses, to look after and to choose from: the key of the chosen one, or nothing.
QString ChoosePaymentAddress(const QString &vendor, const QString &vendorName, const QString &current);
QString PaymentAddressText(const QString &addressId); // its lines, as on an envelope
