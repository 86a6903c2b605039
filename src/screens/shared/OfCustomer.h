#pragma once

class QString;
class TJexxEditKey;

// Whether the contact, billing profile or worksite supplement that was typed is one of this customer. An empty
// field is accepted.
bool IsOfCustomer(const TJexxEditKey &key, const QString &customerId);
