"""tools/levels/check finds what would let a child down, and its short cuts lose no solution."""
import pathlib
import runpy
import sys
import unittest
import unittest.mock

TOOLS = pathlib.Path(__file__).resolve().parents[2] / 'tools' / 'levels'
sys.dont_write_bytecode = True
sys.path.insert(0, str(TOOLS))
import estimate
import files
import reader
import search

judge = runpy.run_path(str(TOOLS / 'check'))['judge']


def config(equation, deck, answer, count, without='', **more):
    """A level with every move of the game but those `without`. Terms and cards have spaces between them."""
    left, right = ([{'elt': term} for term in side.split()] for side in equation.split('='))
    rules = [{'name': move, 'config': 'notauto'} for move in sorted(files.MOVES - set(without.split()))]
    return {'expressionLeft': left, 'expressionRight': right, 'deck': deck.split(), 'rules': rules, 'timer': {},
            'backgroundImage': 'FondMaths', 'displayRemainingMoves': True, 'preferedCardType': 'pokemon', 'formatInLine': True,
            'bestCount': count, 'bestSolution': answer.split(), **more}


def level_of(config, untaught=''):
    known = files.MOVES - set(untaught.split())
    return files.read_level('level', '', config, list(files.faults_of(config, set(known))), known)


# What is said of a level, the level, and the moves that come only later.
REMARKS = [
    ('', config('Key C1 = C2', '', 'C2 -C1', 1), ''),
    ('', config('Key N4 = N9', '', 'N5', 2, historyMode='NextLineNoCorrection'), ''),
    ('opens the box at 9 - 4', config('Key N4 = N9', '', 'N5', 2, guidance=False), ''),
    ('known moves win in 1', config('Key C1 = C2', '', 'C2 -C1', 2, guidance=False), ''),
    ('', config('Key N7 -N4 = C1', '', 'C1 -N3', 2, 'CreateCard', introTuto='MthTutoNAddN'), 'NAddN'),
    ('withdrawn here: SplitN', config('Key C1 = C2', '', 'C2 -C1', 1, 'SplitN'), ''),
    ('withdrawn here: SplitN', config('Key N0 = C2', '', 'C2', 1, 'SplitN', introTuto='MthTutoGoal2'), ''),
    ('never shown before: SplitN',
     config('mult(Key;N2;N3) = N6', 'N6', 'N1', 5, 'SplitN', introTuto='MthTutoNMultN'), 'NMultN SplitN'),
    ('list AntiCreateCard', config('Key C1 = C2', '', 'C2 -C1', 1, 'AntiCreateCard'), 'AntiCreateCard'),
    ('bestCount must be 1', config('Key C1 = C2', 'C1', 'C2 -C1', 3), ''),
    ('won without NAddN', config('Key N0 = N2 N3', '', 'N5', 2, introTuto='MthTutoNAddN'), 'NAddN'),
    ('begins with Kill1', config('mult(N1;Key) = C1 C2 -C2', '', 'C1', 3, introTuto='MthTutoKill1'), ''),
    ('opens the box at 9 - 4', config('Key N4 = N9', '', 'N5', 2), ''),
    ('no step forward from c = a·x + b·x', config('add(mult(C1;Key);mult(C2;Key)) = C3', '', 'div(C3;add(C1;C2))', 5), ''),
    ('no step forward from c = a·x + b·x', config('mult(add(C1;C2);Key) = C3', '', 'div(C3;add(C1;C2))', 4), ''),
    ("like terms don't join", config('mult(N3;Key) = Key C1', 'N2', 'div(C1;N2)', 5), ''),
    ("opposites that don't cancel", config('mult(Key;add(C2;-C2)) Key = C1', '', 'C1', 2), ''),
    ('"tap 0" leaves no clean end', config('Key N0 = C1 Key -Key', '', 'C1', 3, ' '.join(files.MOVES - {'Kill0', 'XMinusX'})),
     ' '.join(files.MOVES - {'Kill0', 'XMinusX'})),
    ('"pack [a·b]" leaves no clean end', config('N0 = mult(C1;C2;C3;Key)', '', 'N0', 5), ''),
    ('', config('N0 = mult(C1;C2;C3;Key)', 'C1 C2 C3', 'N0', 5), ''),
    ('over its twin', config('div(mult(Key;add(C1;C2));add(C1;C2)) = C3', '', 'C3', 3), ''),
    ('left side first, the box opens at b + c - c', config('Key C1 -C1 = C2 C3 -C3', '', 'C2', 4), ''),
    ('', config('C2 C3 -C3 = Key C1 -C1', '', 'C2', 4), ''),
    ('left side first, the box opens at 8/2', config('mult(N2;Key) = N8', 'N2', 'N4', 6), ''),
    ('', config('N8 = mult(N2;Key)', 'N2', 'N4', 6), ''),
    ('dividing first, the box opens at 9/2 - 3/2', config('N9 = mult(N2;Key) N3', 'N2 N3', 'N3', 8), ''),
    ('-1 before its lesson', config('Key mult(C1;C2) = C3', '', 'C3 mult(-C1;C2)', 1, 'TurnInMult'), 'TurnInMult'),
]


class Checker(unittest.TestCase):
    def test_says_what_is_wrong(self):
        for remark, level, untaught in REMARKS:
            with self.subTest(remark):
                said = '\n'.join(judge(level_of(level, untaught))[1])
                self.assertIn(remark, said) if remark else self.assertEqual(said, '')

    def test_lets_a_board_end_untidily_only_while_that_is_worth_it(self):
        with unittest.mock.patch.dict(reader.WORTH_IT, {'': 'it shows why'}):
            untidy = judge(level_of(config('mult(N2;Key) = N8', 'N2', 'N4', 6)))[1]
            tidy = judge(level_of(config('N8 = mult(N2;Key)', 'N2', 'N4', 6)))[1]
        self.assertRegex(untidy[0], '^untidy, but it shows why')
        self.assertRegex(tidy[0], '^WRONG: take it out')

    def test_finds_the_same_count_without_its_estimate(self):
        for level in files.all_levels():
            if files.is_playable(level.config) and level.config['bestCount'] <= 4:
                with self.subTest(level.name), unittest.mock.patch.object(estimate.Estimate, 'least', lambda *_: 0):
                    shorter = level.config['bestCount'] - 1
                    game, solution = search.Game(level.moves), search.Solution(level.best)
                    self.assertFalse(shorter and search.solve(game, level.board, solution, shorter).ends)


unittest.main()
