#pragma once
#include "engine/canvas/Pixels.h"

#include <string>

namespace Packing {

// An SVG that is made of pieces: each <g id="…"> directly below its root is one, "Torso" or "Eyes.Closed".
class Drawing {
public:
    struct Cut {
        Engine::Pixels Pixels;
        Engine::Rect Place;  // on the sheet, in its units, y downwards
    };

    explicit Drawing(std::string text);  // throws std::runtime_error with what is wrong

    std::vector<std::string> PieceNames() const;            // in the order of the file
    Cut Piece(const std::string& name, int quality) const;  // cut to its edges
    // The uncut sheet. Of a category it shows the first label, and of the category "Extra" nothing.
    Cut Whole(int quality) const;
    Engine::Pixels Icon(int side, const Engine::Color& color) const;  // the whole, as large as fits, times the colour

private:
    struct Span {
        std::string Name;
        std::size_t Begin = 0, End = 0;
    };
    std::string TextWith(const std::vector<std::string>& pieces) const;
    std::string TextOfWhole() const;

    std::string _text;
    std::vector<Span> _pieces;
};

}  // namespace Packing
