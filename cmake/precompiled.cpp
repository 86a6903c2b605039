// Makes the precompiled header that all areas use.
