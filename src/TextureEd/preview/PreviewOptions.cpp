/*
 * Builds the row of preview options and keeps three things in step: the widgets, the settings in
 * memory and the stored values. Each widget is first filled from the store and only then
 * connected, so that loading saves nothing. Later changes go to the settings and the store
 * together.
 */
#include "TextureEd/preview/PreviewOptions.h"

#include "TextureEd/EditorSettings.h"
#include "controls/widgets/WheelPassing.h"
#include "foundation/text/QtText.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>

namespace zelto {

PreviewOptions::PreviewOptions(const EditorSettings& store, const std::string& programIniFile, QWidget* parent)
    : QWidget(parent), m_store(store)
{
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(MakeSwitch("floor", tr("Floor"), "RenderFloor", m_settings.floor));
    layout->addWidget(MakeSwitch("wall", tr("Wall"), "RenderWall", m_settings.wall));
    layout->addWidget(MakeObjectChoice(programIniFile), 1);
}

QWidget* PreviewOptions::MakeSwitch(const char* key, const QString& text, const char* storedName, bool& value)
{
    auto* box = new QCheckBox(text);
    box->setObjectName(key);
    // The value that the settings already hold is the fallback for the read, and the result goes
    // into both the settings and the box.
    box->setChecked(value = m_store.ReadSwitch(storedName, value));
    // The handler outlives this call. It keeps a reference to the value, which must be a member of
    // m_settings, and the bare pointer storedName, which must be a literal.
    connect(box, &QCheckBox::toggled, this,
            [this, storedName, &value](bool on) { m_store.SaveSwitch(storedName, value = on); });
    return box;
}

QWidget* PreviewOptions::MakeObjectChoice(const std::string& programIniFile)
{
    static constexpr const char* kStoredName = "RenderObject";
    auto* objects = new WheelPassing<QComboBox>;
    objects->setObjectName("previewObject");
    for (const std::string& name : ReadPreviewObjects(programIniFile))
        objects->addItem(ToQString(name));
    m_settings.object = m_store.ReadText(kStoredName, m_settings.object);
    objects->setCurrentText(ToQString(m_settings.object));
    // A stored name that isn't on the list selects nothing, so the combo box stays on its first
    // entry. The settings then take the name that is shown, and the store keeps the old one until
    // the user chooses. With an empty list the stored name remains in use.
    if (objects->count() > 0)
        m_settings.object = objects->currentText().toStdString();
    connect(objects, &QComboBox::currentTextChanged, this,
            [this](const QString& name) { m_store.SaveText(kStoredName, m_settings.object = name.toStdString()); });
    return objects;
}

} // namespace zelto
