#pragma once

class QString;
class TJexxEditKey;

// Whether the contact, billing profile or worksite supplement that was typed is one of this customer. None is, too.
bool IsOfCustomer(const TJexxEditKey &key, const QString &customerId);
