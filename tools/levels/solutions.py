"""Picks, of a level's shortest solutions, the one to show a child, and keeps it in solutions.json for the game to play."""
import json
import pathlib

from cards import BRACKET, PARCEL, PRODUCT, show
from moves import unpacked
from search import is_open, ordered

FILE = pathlib.Path(__file__).with_name('solutions.json')

# What a teacher does first: clear away, then reckon, then open brackets, and only then bring in something new.
FIRST_THINGS_FIRST = ('Kill0', 'Kill1', 'XMinusX', 'XDivX', 'NAddN', 'NXAddNX', 'TurnInMult', 'KillBubble', 'Factorize3',
                      'CreateCard', 'DeckToAdd', 'ChangeSide', 'DeckToMult', 'DeckToDiv', 'Distribute3', 'SplitN', 'NMultN',
                      'AntiCreateCard')


def lesson(found, ways, board, shown):
    """One shortest way as (step, its side, moves so far, board afterwards). It plays the move that the level's tutorial has
    `shown` as soon as it can, and stays on one side while it can."""
    steps, side = [], 0
    while not is_open(board):
        done = found.reached[ordered(*board)]
        good = [(step, side_of(step, board, after), done + count, after)
                for _, step, count, after in found.game.steps_as_seen(board)
                if ordered(*after) in ways and found.reached[ordered(*after)] == done + count]
        steps.append(min(good, key=lambda way: (way[0].move != shown, FIRST_THINGS_FIRST.index(way[0].move), way[1] != side)))
        _, side, _, board = steps[-1]
    return steps


def side_of(step, board, after):
    """Where the finger begins: 0 on the left, 1 on the right."""
    if step.move == 'ChangeSide':
        return int(step.group != (BRACKET, board[0]))
    if step.move in ('CreateCard', 'AntiCreateCard'):
        return int(not holds((BRACKET, board[0]), step.group))
    return int(board[0] == after[0])


def holds(card, group):
    return card == group or card[0] in (PRODUCT, BRACKET) and any(holds(part, group) for row in card[1:] for part in row)


def entry(level, steps):
    end = steps[-1][3]
    return {'name': level.name, 'start': line(level.board), 'end': line([map(unpacked, side) for side in end[:2]]),
            'steps': [step_entry(*step) for step in steps]}


def step_entry(step, side, moves, after):
    cards = ['/' * (row == 2) + text(card) for card, row in zip(step.cards, step.rows or (1,) * len(step.cards))]
    where = {'side': ('left', 'right')[side], 'in': text(step.group)} if step.group else {}
    return {'move': step.move, 'cards': cards, **where, 'moves': moves, 'line': line(after)}


# The game must arrive at the very same texts whatever order its cards lie in, so the parts of a group are sorted as texts.

def text(card):
    if card[0] == BRACKET:
        return f'({row_text(card[1], " + ")})'
    if card[0] == PRODUCT:
        return row_text(card[1], '*') + ('/' + row_text(card[2], '*') if card[2] else '')
    return '-' * card[2] + f'[{text(card[1])}]' if card[0] == PARCEL else show(card)


def row_text(cards, sign):
    return sign.join(sorted(map(text, cards)))


def line(board):
    return ' = '.join(row_text(side, ' + ') for side in board[:2])


# The file

def load():
    return json.loads(FILE.read_text('utf-8')) if FILE.exists() else {}


def save(entries):
    """One step a line, so that a change can be read."""
    def level_text(place, level):
        head = json.dumps({key: value for key, value in level.items() if key != 'steps'})[:-1]
        return f'"{place}": {head}, "steps": [\n' + ',\n'.join('\t' + json.dumps(step) for step in level['steps']) + ']}'
    FILE.write_text('{\n' + ',\n'.join(level_text(place, level) for place, level in entries.items() if level) + '\n}\n', 'utf-8')
