#pragma once

// Walks that change objects. Hand one to `Object::Accept` or `CZeltoDoc::AcceptObjects`; it enters groups by itself.

#include "model/Layer.h"
#include "model/walks/TreeVisitor.h"

#include <optional>
#include <set>
#include <string>

namespace zelto {

/// Display colors and layers.
class LayerVisitor : public TreeVisitor {
public:
    enum class Operation {
        ResolveColors = 1, ///< Works out the display color of every object again.
        ResolveOne,        ///< Of the object it is given, not of those inside.
        Restore,           ///< As `ResolveColors`, with cameras in the scheme's camera color.
        RemoveLayer,
    };

    explicit LayerVisitor(Operation operation, int layerId = Layer::kNoId) : m_operation(operation), m_layerId(layerId)
    {
    }

private:
    bool Enter(Object& object) override;

    Operation m_operation;
    int m_layerId;
};

/// Gives the users of a material another one; an empty new name takes it away.
class TextureRenameVisitor : public TreeVisitor {
public:
    /// With `only`, objects outside that set stay as they are.
    TextureRenameVisitor(std::string oldName, std::string newName, std::optional<std::set<const Object*>> only = {})
        : m_oldName(std::move(oldName)), m_newName(std::move(newName)), m_only(std::move(only))
    {
    }
    bool HasChanged() const { return m_changed; }

private:
    bool Enter(Object& object) override;

    std::string m_oldName;
    std::string m_newName;
    std::optional<std::set<const Object*>> m_only;
    bool m_changed = false;
};

/// Rebuilds the wires of the links to a material that has changed.
class MaterialPointsVisitor : public TreeVisitor {
public:
    explicit MaterialPointsVisitor(std::string material) : m_material(std::move(material)) {}

private:
    bool Enter(Object& object) override;

    std::string m_material;
};

/// Multiplies the multiplier of every light.
class LightScaleVisitor : public TreeVisitor {
public:
    explicit LightScaleVisitor(double factor) : m_factor(factor) {}
    bool HasChanged() const { return m_changed; }

private:
    bool Enter(Object& object) override;

    double m_factor;
    bool m_changed = false;
};

/// Evaluates CSG objects, or takes them back to their parts.
class CsgEvaluateVisitor : public TreeVisitor {
public:
    enum class Operation {
        Unevaluate,
        Count,    ///< The progress steps that evaluating will make.
        Evaluate, ///< Each as a whole, until the user cancels.
    };

    /// With `onlyCuts` a union or merge is left as it is, and only looked into.
    explicit CsgEvaluateVisitor(Operation operation = Operation::Unevaluate, bool onlyCuts = false)
        : m_operation(operation), m_onlyCuts(onlyCuts)
    {
    }
    int GetCount() const { return m_count; }
    bool HasChanged() const { return m_changed; }

private:
    bool Enter(Object& object) override;

    Operation m_operation;
    bool m_onlyCuts;
    int m_count = 0;
    bool m_changed = false;
};

} // namespace zelto
