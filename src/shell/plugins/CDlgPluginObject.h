#pragma once

#include "dialogs/pages/CDialogBase.h"
#include "plugins/zelto_plugin.h"

#include <QPointer>

namespace zelto {

class CPluginObj;
class ObjectInterface;
class PluginControl;

/// The page of a plugin's kind of object: built from the plugin's rows, or holding a window of the plugin's own. The
/// host runs the fields, and tells the plugin each value that the user changes.
class CDlgPluginObject : public CDialogBase {
    Q_OBJECT

public:
    /// Whether the kind's table has either.
    static bool IsOffered(const ZeltoObjectTable& table) { return table.GetTemplate || table.CreateWindow; }

    CDlgPluginObject(const PageContext& context, ObjectInterface& kind);
    ~CDlgPluginObject() override;

    /// Asks the plugin for its rows or its window, the first time. False when it gave none: then there is no page.
    bool CreateIn();

private:
    struct TemplateRow {
        int id;
        QString caption;
        int kind;
    };

    void OnBound() override;
    bool ReadTemplate();
    bool AdoptWindow();

    // The fields can be made only once there is an object to describe them.
    void AddTemplateRow(const TemplateRow& row);
    void CollectWindowControls();
    std::optional<ZeltoControlInfo> Describe(int controlId) const;
    PluginControl& AddControl(int controlId, const ZeltoControlInfo& info);

    intptr_t CallHook(int message, int controlId);
    void OnValueEdited(const PluginControl& control, double value);

    ZeltoObjectTable& m_table;
    std::optional<bool> m_isCreated;
    std::vector<TemplateRow> m_rows;
    QPointer<QWidget> m_window;
    bool m_collectControls = true;
    std::vector<std::unique_ptr<PluginControl>> m_controls;
};

} // namespace zelto
