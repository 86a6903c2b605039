#pragma once

// So far. Who asks before and after some work knows whether the user has been told something.
int MessagesShown();
