/*
 * Declares the property pages of three surface nodes, each a ValuePage over its node's value
 * struct, so rows read and write the members of the working copy directly. Two of the classes add
 * private steps for further work.
 */
#pragma once

#include "TextureEd/pages/ValuePage.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/nodes/surface/tdNormalBumpSize.h"
#include "materials/nodes/surface/tdSlopemap.h"

#include <optional>

namespace zelto {

class CDlgTFinish final : public ValuePage<tdFinish> {
public:
    explicit CDlgTFinish(const PageHost& host);

private:
    void AddLight();
    void AddReflection();
    void AddIridescence();
};

class CDlgTBumpSize final : public ValuePage<tdNormalBumpSize> {
public:
    explicit CDlgTBumpSize(const PageHost& host);
};

class CDlgTSlopemap final : public ValuePage<tdSlopemap> {
public:
    explicit CDlgTSlopemap(const PageHost& host);

private:
    /// Without a row, for a new entry.
    void AskForEntry(std::optional<int> row);
};

} // namespace zelto
