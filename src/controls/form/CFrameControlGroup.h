#pragma once

#include <QList>
#include <QWidgetList>

namespace zelto {

/// The controls of one frame of a dialog, to be enabled and disabled together. They outlive the group.
class CFrameControlGroup {
public:
    CFrameControlGroup() = default;
    explicit CFrameControlGroup(QWidgetList members) : m_members(std::move(members)) {}

    /// Returns the number of members.
    int EnableAll(bool enable) const;

    // ---- Called by no program so far.

    /// Takes the widgets that the dialog's frame of that `objectName` holds now, in place of the former members.
    /// Without such a frame the user is told, and the group stays as it was.
    void Collect(QWidget& dialog, const QString& frameName);

private:
    QWidgetList m_members;
};

} // namespace zelto
