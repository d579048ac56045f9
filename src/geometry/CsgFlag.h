#pragma once

namespace zelto {

/// Which pieces the result of a set operation gets, and which of them turned inside out.
struct CsgFlag {
    enum : unsigned {
        AInsideB = 0x01,
        AOutsideB = 0x02,
        BInsideA = 0x04,
        BOutsideA = 0x08,
        ReverseAInsideB = 0x10,
        ReverseAOutsideB = 0x20,
        ReverseBInsideA = 0x40,
        ReverseBOutsideA = 0x80,

        AllOfA = AInsideB | AOutsideB,

        Union = AOutsideB | BOutsideA,
        Intersection = AInsideB | BInsideA,
        Difference = AOutsideB | BInsideA | ReverseBInsideA,
    };
};

} // namespace zelto
