#pragma once

#include "TextureEd/pages/EntryDialogs.h"
#include "TextureEd/pages/ValuePage.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"

#include <optional>

namespace zelto {

/// A picture's file, and how it is laid on.
class CDlgTBitmapModifiers final : public ValuePage<tdBitmapModifiers> {
public:
    explicit CDlgTBitmapModifiers(const PageHost& host);
};

/// What the colors of an image map let through.
class CDlgTFilterTransmit final : public ValuePage<tdBitmapModifiers> {
public:
    explicit CDlgTFilterTransmit(const PageHost& host);

private:
    /// The members for filter, or those for transmit.
    struct Amounts {
        CDlgFTEntry::Mode mode;
        bool V::*allOn;
        double V::*all;
        std::vector<BitmapIndexValue> V::*entries;
    };

    void AddGroup(const QString& key, const Amounts& amounts, const QString& effect);
    /// Without a row, for a new entry.
    void AskForEntry(const Amounts& amounts, std::optional<int> row);
};

} // namespace zelto
