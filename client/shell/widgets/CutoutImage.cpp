#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "framework/ui/widgets/TessaneImage.h"

namespace Velmora {
namespace {

// An image with a hole: the upright rectangle of its parent, the mask, is left out. The pointer is caught there too.
class CutoutImage : public TessaneImage {
    void Draw(Painter& painter, const Visual& visual) override {
        const Rect all = visual.Clip, hole = Object().Parent()->WorldBounds();
        const Rect around[] = {{all.Min, {all.Max.X, hole.Min.Y}},
                               {{all.Min.X, hole.Max.Y}, all.Max},
                               {{all.Min.X, hole.Min.Y}, {hole.Min.X, hole.Max.Y}},
                               {{hole.Max.X, hole.Min.Y}, {all.Max.X, hole.Max.Y}}};
        Visual piece = visual;
        for (const Rect& side : around) {
            piece.Clip = side.Overlap(all);
            TessaneImage::Draw(painter, piece);
        }
    }
};

const Registered<CutoutImage> registered;

}  // namespace
}  // namespace Velmora
