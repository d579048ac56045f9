/*
 * Declares the pages for noise modifiers, warps and transformations, which fill their forms in
 * their constructors.
 */
#pragma once

#include "TextureEd/pages/ValuePage.h"
#include "materials/nodes/modifiers/tdNoiseModifiers.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/modifiers/tdWarp.h"

namespace zelto {

class CDlgTNoiseModifiers final : public ValuePage<tdNoiseModifiers> {
public:
    explicit CDlgTNoiseModifiers(const PageHost& host);

private:
    void AddTurbulence();
};

class CDlgTWarp final : public ValuePage<tdWarp> {
public:
    explicit CDlgTWarp(const PageHost& host);

private:
    // The constructor passes these three as member pointers to one helper, so they must keep the
    // same signature.
    void AddBlackHole();
    void AddRepeat();
    void AddTurbulence();
};

class CDlgTTransformation final : public ValuePage<tdTrafo> {
public:
    explicit CDlgTTransformation(const PageHost& host);
};

} // namespace zelto
