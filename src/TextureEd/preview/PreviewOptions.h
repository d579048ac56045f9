#pragma once

#include "povray/preview/PreviewFiles.h"

#include <QWidget>

namespace zelto {

class EditorSettings;

/// A row for the floor, the wall and the object of a preview. What the user sets is stored at once.
class PreviewOptions : public QWidget {
    Q_OBJECT

public:
    /// The objects on offer are those of the INI file.
    PreviewOptions(const EditorSettings& store, const std::string& programIniFile, QWidget* parent = nullptr);

    const PreviewSettings& GetSettings() const { return m_settings; }

private:
    QWidget* MakeSwitch(const char* key, const QString& text, const char* storedName, bool& value);
    QWidget* MakeObjectChoice(const std::string& programIniFile);

    const EditorSettings& m_store;
    PreviewSettings m_settings;
};

} // namespace zelto
