/*
 * Declares the pages for the interior, the media and the halo; each fills its form in its
 * constructor.
 */
#pragma once

#include "TextureEd/pages/ValuePage.h"
#include "materials/nodes/interior/tdHalo.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/interior/tdMedia.h"

namespace zelto {

class CDlgTInterior final : public ValuePage<tdInterior> {
public:
    explicit CDlgTInterior(const PageHost& host);
};

class CDlgTMedia final : public ValuePage<tdMedia> {
public:
    explicit CDlgTMedia(const PageHost& host);

private:
    // The constructor calls these two once each, and the order of the calls is the order of the
    // rows.
    void AddSamples();
    void AddScattering();
};

/// Only shows the values of a halo.
class CDlgTHalo final : public ValuePage<tdHalo> {
public:
    explicit CDlgTHalo(const PageHost& host);

private:
    void AddValues();
};

} // namespace zelto
