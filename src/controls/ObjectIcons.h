#pragma once

#include <QIcon>

namespace zelto {

/// The icons of the kinds of object.
struct ObjectIcons {
    /// By the number of an `ObjectType`; no icon for a kind that has none.
    static QIcon ForType(int type);
    /// By the number of a `CsgOperation`.
    static QIcon ForCsg(int operation);
};

} // namespace zelto
