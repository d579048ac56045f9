/*
 * Redirects the settings and data folders through environment variables, hooks a cleaner into
 * googletest and picks the locale. All of it acts on the whole process, so the object has to be
 * made before Qt looks up its folders and before the tests run. It must also outlive them, as its
 * member removes the folder.
 */
#include "support/TestEnvironment.h"

#include <QSettings>
#include <clocale>
#include <filesystem>
#include <gtest/gtest.h>

namespace zelto::test {

namespace {

namespace fs = std::filesystem;

class SettingsEraser : public testing::EmptyTestEventListener {
public:
    explicit SettingsEraser(std::string folder) : m_folder(std::move(folder)) {}

    void OnTestEnd(const testing::TestInfo&) override
    {
        // Through QSettings, which keeps the files' content in memory.
        for (const auto& entry : fs::recursive_directory_iterator(m_folder)) {
            // Empties the file and leaves it in place.
            if (entry.is_regular_file() && entry.path().extension() == ".ini")
                QSettings(QString::fromStdString(entry.path()), QSettings::IniFormat).clear();
        }
    }

private:
    std::string m_folder;
};

} // namespace

TestEnvironment::TestEnvironment()
{
    for (const char* name : {"XDG_CONFIG_HOME", "XDG_CONFIG_DIRS", "XDG_DATA_HOME", "XDG_RUNTIME_DIR"}) {
        const std::string folder = m_folder.File(name);
        fs::create_directory(folder);
        // The runtime folder has to belong to its user alone, or Qt complains about it.
        fs::permissions(folder, fs::perms::owner_all);
        setenv(name, folder.c_str(), 1);
    }
    // The listener list takes ownership.
    testing::UnitTest::GetInstance()->listeners().Append(new SettingsEraser(m_folder.File("XDG_CONFIG_HOME")));

    if (getenv("ZELTO_TEST_COMMA_LOCALE")) {
        // `LOCPATH` makes the C library look for compiled locales in the build folder, so the
        // machine need not have the German one installed.
        setenv("LOCPATH", BuildFile("locale").c_str(), 1);
        setenv("LC_ALL", "de_DE.UTF-8", 1);
    } else {
        setenv("LC_ALL", "C.UTF-8", 1);
    }
    // The empty name takes the locale from the variables set above, and null means that it could
    // not be loaded.
    if (!std::setlocale(LC_ALL, ""))
        throw std::runtime_error("the locale of the tests is missing");
}

} // namespace zelto::test
