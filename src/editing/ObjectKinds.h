#pragma once

#include "controls/commands/CommandId.h"
#include "model/ObjectType.h"

#include <QIcon>
#include <QObject>

#include <functional>
#include <vector>

namespace zelto {

class BaseObject;

/// The groups of the palette and the Create menu, in their order.
enum class KindGroup { Primitives, Splines, Others, Lights, Composites, Cameras, Plugins };

/// How one kind of object presents itself.
struct ObjectKind {
    ObjectType type;
    CommandId command; ///< Creates one; `None` for a kind that comes about in another way.
    QIcon icon;
    QString caption = {}; ///< On its button in the palette.
    KindGroup group = KindGroup::Plugins;
    int barPlace = 0;   ///< In the object bar, with a separator between the hundreds; 0 for none.
    bool plain = false; ///< Creating one needs no input.
    /// Tells kinds of one type apart, as those of plugins. Such a row goes before the type's own.
    std::function<bool(const BaseObject&)> matches = {};
};

/// The table of the kinds of object, from which the Create menu, the object bar, the palette and all trees are made.
/// A row shows only while a target answers its command.
class ObjectKinds : public QObject {
    Q_OBJECT

public:
    /// Starts with the program's own kinds.
    ObjectKinds();

    /// In the order of their groups.
    const std::vector<ObjectKind>& GetRows() const { return m_rows; }
    /// Behind the others of its group. Its command should be answered by now.
    void Add(ObjectKind kind);

    /// Of its kind; for a CSG object, of its operation.
    QIcon IconOf(const BaseObject& object) const;
    static QIcon IconOf(ObjectType type);
    static QString GetTitle(KindGroup group);

signals:
    void changed();

private:
    std::vector<ObjectKind> m_rows;
};

} // namespace zelto
