#pragma once

#include "support/TestFiles.h"

namespace zelto::test {

/// Keeps a test program away from the user's files: settings, data and runtime files go to a private folder, and
/// every test starts without stored settings. With ZELTO_TEST_COMMA_LOCALE set the locale is a German one.
class TestEnvironment {
public:
    TestEnvironment();

private:
    TempFolder m_folder;
};

} // namespace zelto::test
