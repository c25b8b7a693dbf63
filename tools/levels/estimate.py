"""How many moves a board needs at least. The search drops every board that this puts beyond the best count, so the estimate
must never be too high, and the higher it is, the less is searched."""
import functools
import math
from typing import NamedTuple

from cards import BRACKET, ONE, PRODUCT, boxes, is_leaf, slope, worth

NEVER = 99


class Side(NamedTuple):
    box_terms: int
    other_terms: int
    tie: int  # of its freest box
    size: int  # of its smallest term without a box, in a bubble with the box or not
    has_box_in_bubble: bool
    slope: float
    rest: float  # what it is worth without its boxes


class Estimate:
    """Adds up four kinds of work, of which no move does more than one piece: joining terms, bringing terms across, freeing
    the box, and shortening a term of the answer. `parts` are those of the best solution."""

    def __init__(self, moves, start, parts):
        self.can_pack, self.can_collect = 'CreateCard' in moves, 'Factorize3' in moves
        self.is_linear = not any(map(boxes, start[2])) and all(map(is_linear, start[0] + start[1]))
        self.terms = len(parts)
        is_zero = all(worth((PRODUCT, over, under), 0) == 0 for over, under, _ in parts)
        self.size = NEVER if is_zero else max(len(over) + len(under) + downs for over, under, downs in parts)
        self.side = functools.cache(self.side)

    def least(self, board):
        left, right = self.side(board[0]), self.side(board[1])
        joins = left.box_terms + right.box_terms - 1
        surplus = max(0, left.other_terms + right.other_terms - self.terms)
        tie = min(left.tie, right.tie)
        if not self.is_linear:
            return joins + surplus + tie

        # A deck card leaves a factor at the box and one at the answer. Outside a bubble that holds both, they are the same.
        is_apart = not (left.has_box_in_bubble or right.has_box_in_bubble)
        scalings = deck_plays(board[2]).get(magnitude(left.slope - right.slope), 3 if board[2] else NEVER)
        too_long = min(left.size, right.size, NEVER - 9) - self.size if self.size < NEVER else -NEVER
        crossings = min(bool(one.slope) + bool(other.rest) for one, other in ((left, right), (right, left)))
        crossings = crossings if is_apart else min(crossings, 1)
        plain = surplus + scalings + tie + scalings + max(0, too_long + scalings * is_apart)
        if not self.can_pack:
            return joins + crossings + plain
        # However much a parcel holds, two moves can be rid of it. One from the deck can take surplus terms along.
        once = min(scalings, 1)
        packed = 1 + once + min(tie + once, 2) + min(max(0 if once else surplus, too_long + once * is_apart), 2)
        return joins + crossings + min(plain, packed)

    def side(self, terms):
        with_box, whole = [term for term in terms if boxes(term)], (BRACKET, terms)
        return Side(len(with_box), len(terms) - len(with_box), min(map(self.tie, with_box), default=NEVER),
                    min(map(size, terms)), any(map(has_box_in_bubble, with_box)),
                    *((slope(whole), worth(whole, 0)) if self.is_linear else (0, 0)))

    def tie(self, term):
        """The factors and bubbles that cling to the box."""
        if is_leaf(term):
            return 0
        inner = min(self.tie(card) for row in term[1:] for card in row if boxes(card))
        if term[0] == PRODUCT:
            return len(term[1]) + len(term[2]) - 1 + inner
        return 1 + (min(inner, 1) if self.can_collect and boxes(term) > 1 else inner)


@functools.cache
def size(card):
    """The number of factors in the shortest term without a box that the card multiplies out to. Factors that it shares with
    the box count there."""
    if is_leaf(card):
        return NEVER if boxes(card) else 1
    if card[0] == BRACKET:
        return min(map(size, card[1]))
    if boxes(card):
        return min(size(factor) for factor in card[1] + card[2] if boxes(factor))
    return sum(map(size, card[1])) + len(card[2])


def has_box_in_bubble(term):
    return any(card[0] == BRACKET and boxes(card) for card in (term[1] if term[0] == PRODUCT else (term,)))


def is_linear(card):
    if card[0] == PRODUCT and (any(map(boxes, card[2])) or sum(boxes(factor) > 0 for factor in card[1]) > 1):
        return False
    return is_leaf(card) or all(map(is_linear, card[1]))


def magnitude(value):
    return round(math.log(abs(value)), 5) if value else None


@functools.cache
def deck_plays(deck):
    """For each factor of the box that two deck cards or fewer can take away, by its magnitude, how many it takes."""
    values = [worth(card, 0) for card in (ONE, *deck)]
    values += [1 / value for value in values]
    return {**{magnitude(one * other): 2 for one in values for other in values}, **{magnitude(one): 1 for one in values}, 0: 0}
