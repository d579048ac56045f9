#pragma once

#include "controls/form/FormDialog.h"
#include "materials/nodes/NodeValues.h"

namespace zelto {

class UserInterface;

/// Asks for the position of a map entry.
class CDlgMapEntryCreate : public FormDialog {
    Q_OBJECT

public:
    explicit CDlgMapEntryCreate(double position = 0.5, QWidget* parent = nullptr);

    double GetPosition() const { return m_position; }

private:
    double m_position;
};

/// Asks for the filter or transmit of one color of a picture's palette.
class CDlgFTEntry : public FormDialog {
    Q_OBJECT

public:
    enum class Mode { Transmit, Filter };

    /// An index among `takenIndexes` is refused.
    CDlgFTEntry(Mode mode, const BitmapIndexValue& entry, std::vector<int> takenIndexes, UserInterface& user,
                QWidget* parent);

    const BitmapIndexValue& GetEntry() const { return m_entry; }

private:
    bool Validate() override;

    BitmapIndexValue m_entry;
    std::vector<int> m_takenIndexes;
    UserInterface& m_user;
    QWidget* m_indexField;
};

/// Asks for one point of a slope map.
class CDlgSlopemapEntry : public FormDialog {
    Q_OBJECT

public:
    CDlgSlopemapEntry(const SlopemapEntry& entry, UserInterface& user, QWidget* parent);

    SlopemapEntry GetEntry() const { return {m_position.value, {m_height.value, m_slope.value, 0}}; }

private:
    struct Field {
        double value = 0;
        std::string text;
        QWidget* editor = nullptr;
    };

    void AddField(Field& field, const QString& key, const QString& caption, double value, const QString& tip);
    bool Validate() override;

    Field m_position, m_height, m_slope;
    UserInterface& m_user;
};

} // namespace zelto
