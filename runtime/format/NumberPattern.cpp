/*
 * Writes a number by a pattern of digit signs. Each Section reads its part of the pattern once,
 * collecting pieces in order and counting places, decimals and shifts. A number is then fitted,
 * meaning scaled and rounded, before it is written, and the fitted value decides whether it counts
 * as zero. The sign is added outside the Section.
 */
#include "runtime/format/NumberPattern.h"

#include "runtime/format/Literals.h"

#include <algorithm>
#include <utility>

namespace Quarrow::Runtime {

namespace {

/// A pattern up to a semicolon.
class Section {
public:
    /// Takes it, and its semicolon, off the front.
    explicit Section(std::string_view& pattern) {
        while (!pattern.empty()) {
            // Literals are taken first, so that a quoted semicolon or digit sign is only text.
            if (const auto literal = TakeLiteral(pattern)) {
                pieces.push_back({Kind::Literal, *literal});
                continue;
            }
            const std::string_view sign = pattern.substr(0, 1);
            pattern.remove_prefix(1);
            if (sign == ";")
                break;
            Add(sign);
        }
    }

    bool IsEmpty() const { return pieces.empty(); }
    int Decimals() const { return decimals; }
    // With "0,", 1234567 is shifted to 1234.567 and rounded to 1235; a percent sign shifts by two
    // places the other way.
    Decimal Fitted(const Decimal& number) const { return number.Shifted(shift - 3 * looseCommas).Rounded(decimals); }

    /// Without a sign.
    std::string Write(const Decimal& fitted, const Culture& culture) const {
        const std::string whole = fitted.Whole(leastWhole), fraction = fitted.Fraction(leastDecimals);
        std::string text;
        int unwritten = int(whole.size()), placesLeft = wholePlaces;
        // Writes digits until only so many are left. For 1234567 in "#,##0", the first # writes
        // 1,234, at once, as three places follow it; for 12, the first two signs write nothing.
        const auto writeWholeDownTo = [&](int left) {
            for (; unwritten > left; --unwritten) {
                text += whole[whole.size() - std::size_t(unwritten)];
                if (grouped && unwritten > 1 && unwritten % 3 == 1)
                    text += culture.groupSeparator;
            }
        };
        std::size_t decimal = 0;
        for (const auto& [kind, literal] : pieces)
            if (kind == Kind::Literal)
                text += literal;
            else if (kind == Kind::WholeDigit)
                writeWholeDownTo(--placesLeft);
            else if (kind == Kind::Point) {
                // A pattern such as ".00" has no place for whole digits, so they are written here.
                writeWholeDownTo(0);
                text += fraction.empty() ? "" : culture.decimalSeparator;
            } else if (decimal < fraction.size())
                text += fraction[decimal++];
        return text;
    }

private:
    enum class Kind { Literal, WholeDigit, Point, DecimalDigit };
    struct Piece {
        Kind kind;
        // Points into the pattern, which must outlive the Section.
        std::string_view literal{};
    };

    void Add(std::string_view sign) {
        if (sign == "0" || sign == "#")
            AddDigit(sign == "0");
        else if (sign == ",")
            looseCommas += wholePlaces > 0 && !hasPoint ? 1 : 0;
        else if (sign == "." && !std::exchange(hasPoint, true))
            pieces.push_back({Kind::Point});
        else {
            shift += sign == "%" ? 2 : 0;
            pieces.push_back({Kind::Literal, sign});
        }
    }

    void AddDigit(bool needed) {
        pieces.push_back({hasPoint ? Kind::DecimalDigit : Kind::WholeDigit});
        if (hasPoint) {
            ++decimals;
            // A 0 also makes each # before it needed: "0.0#0" always has three decimals.
            leastDecimals = needed ? decimals : leastDecimals;
        } else {
            ++wholePlaces;
            // From the first 0 on, each whole place is needed, even one written as #.
            leastWhole += needed || leastWhole > 0 ? 1 : 0;
            // A digit behind commas turns them into grouping and clears them, so in "#,##0," only
            // the last one divides.
            grouped |= std::exchange(looseCommas, 0) > 0;
        }
    }

    std::vector<Piece> pieces;
    int wholePlaces = 0, leastWhole = 0, decimals = 0, leastDecimals = 0, shift = 0;
    int looseCommas = 0; // no whole digit has followed them
    bool grouped = false, hasPoint = false;
};

} // namespace

std::string FormatByPattern(const Decimal& number, std::string_view pattern, const Culture& culture) {
    // The order matters, as each Section takes its part off the pattern. Parts that are absent
    // come out empty.
    const Section positive(pattern), negative(pattern), zero(pattern);
    const bool hasOwnSign = number.negative && !negative.IsEmpty();
    const Section& section = hasOwnSign ? negative : positive;
    const Decimal fitted = section.Fitted(number);
    // Tested after rounding, so -0.4 with "0" gives 0 without a minus sign, and uses the third
    // part if there is one.
    if (fitted.IsZero())
        return (zero.IsEmpty() ? positive : zero).Write(fitted, culture);
    // A part for negative numbers brings its own sign: -5 with "0;(0)" gives (5).
    return (fitted.negative && !hasOwnSign ? "-" : "") + section.Write(fitted, culture);
}

int DecimalsOfPattern(std::string_view pattern) {
    return Section(pattern).Decimals();
}

} // namespace Quarrow::Runtime
