/*
 * Gives the default answer about wires: the wire's own shown flag decides, whichever pane asks.
 */
#include "views/EditModePainter.h"

#include "model/wires/Wire.h"

namespace zelto {

bool EditModePainter::ShouldPaintWire(const BaseView&, const Wire& wire) const
{
    return wire.GetFlags(Wire::kShown);
}

} // namespace zelto
