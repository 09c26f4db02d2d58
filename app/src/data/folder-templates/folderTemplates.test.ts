/*
 * Checks the folder rules from single names up to whole shooting days. The tables pair an input
 * with its expected result or fault code, and the later tests share one day of four cards.
 * Expected paths are written out in full, so a change in how cards are placed shows as a changed
 * path.
 */
import { expect, it } from 'vitest'
import type { DayCard } from '../records/shootingDays'
import {
  asFolderName,
  buildDayFolders,
  builtInTemplates,
  parseTargetSubfolder,
  type ResolvedFolder,
  validateFolderName,
  validateFolderTemplate,
  validateFolderTree,
} from '.'

// Null means that the name is accepted. Several names break more than one rule and so fix the
// order of the rules, such as "..." before the trailing dot. The long one has only 86 letters, but
// 3 bytes each make 258, above the limit of 255.
it.each([
  ['Clips', null],
  [' Clips', null],
  ['CONSOLE', null],
  ['', 'empty'],
  ['...', 'dot_only'],
  ['Clips.', 'trailing_dot_or_space'],
  ['Clips ', 'trailing_dot_or_space'],
  ['a\tb', 'control_char'],
  ['a/b', 'reserved_char'],
  ['con', 'reserved_name'],
  ['aux.mov', 'reserved_name'],
  ['雨'.repeat(86), 'too_long'],
  [4, 'not_string'],
])('knows whether a folder can be called %j on any drive', (name, code) => {
  const verdict = validateFolderName(name)
  expect(verdict.ok ? null : verdict.code).toBe(code)
})

// The child "a" raises nothing, as only siblings are compared. The null entry has no name, so its
// path is empty and the code stands alone.
it('finds folders that are one on most drives', () => {
  const tree = [{ name: 'A_CAM', children: [{ name: 'a' }] }, { name: 'a_cam' }, { name: 4 }, null]
  expect(validateFolderTree(tree).map(({ path, code }) => [...path, code])).toEqual([
    ['a_cam', 'duplicate_sibling'],
    ['?', 'not_string'],
    ['malformed_node'],
  ])
})

// The context lacks cameraName, which is "missing", but holds projectName as null, which becomes
// an empty name. The two must stay different faults.
it.each([
  ['Day_{{ shootDay }}/Cards/', ['Day_02', 'Cards']],
  ['', []],
  ['Day_1//Cards', 'empty_segment'],
  ['\\Day_1', 'absolute_path'],
  ['{{cameraName}}', 'missing'],
  ['{{projectName}}', 'empty'],
  ['..', 'dot_only'],
])('reads the folder below which a day stands: %s', (path, expected) => {
  const verdict = parseTargetSubfolder(path, { shootDay: '02', projectName: null })
  expect(verdict.ok ? verdict.value : verdict.code).toEqual(expected)
})

it('refuses a template of any size without looking at all of it', () => {
  const template = { id: 'one', name: ' Ours ', createdAt: '', updatedAt: '' }
  const check = (tree: unknown) => {
    const verdict = validateFolderTemplate({ ...template, tree })
    return verdict.ok ? verdict.value.name : verdict.error
  }
  // Built from the innermost folder outwards in a loop, so that even 100,000 levels need no
  // recursion here.
  const deep = (levels: number) => {
    let tree: object[] = []
    for (let level = 0; level < levels; level++) tree = [{ name: 'x', children: tree }]
    return tree
  }
  expect(check(deep(12))).toBe('Ours')
  // Level 13 is still looked at, and so can be reported as one too many.
  expect(check(deep(13))).toBe('tree exceeds 12 depth limit')
  // Counting stops at 501 nodes, and the node limit is tested before the depth, so this tree is
  // refused for its size.
  expect(check(deep(100_000))).toBe('tree exceeds 500 node limit')
  expect(check([{ name: 'x', tokens: [1] }])).toBe('each token must be a string')
})

/**
 * The id is the first label. A test that changes the label later still has the same card.
 */
const card = (cardLabel: string, cameraLetter: string | null, reelNumber: number): DayCard => ({
  id: cardLabel,
  kind: cameraLetter ? 'camera' : 'sound',
  cameraLetter,
  cameraName: null,
  cardLabel,
  reelNumber,
  reelOverridden: false,
})
/**
 * Three cards have reel 1, so a folder named by the reel alone cannot keep them apart. The small
 * "b" must come out as B.
 */
const day = {
  date: '2026-02-18',
  shootDayNumber: 2,
  targetSubfolder: null,
  cards: [card('A001', 'A', 1), card('A002', 'A', 2), card('B001', 'b', 1), card('S001', null, 1)],
}
/**
 * Lists each folder itself and then all below it, so a parent's path can be expected as well as a
 * leaf's.
 */
const pathsOf = (tree: readonly ResolvedFolder[]): string[] =>
  tree.flatMap(({ name, children = [] }) => [name, ...pathsOf(children).map((path) => `${name}/${path}`)])

// Only the first template names both camera and reel, so its reel folders are used as they are. In
// the others each card gets a folder with its label inside the best match, or at the root if
// nothing matches: S001 finds no placeholder for sound in the second one.
it.each([
  [
    'with a place for each reel',
    builtInTemplates[0]?.tree ?? [],
    ['A_CAM/A001', 'A_CAM/A002', 'B_CAM/B001', 'SOUND/S001'].map((path) => `Who's There-/260218_D02/${path}`),
  ],
  [
    'with a place for each camera',
    [{ name: '{{cameraLetter}}', children: [{ name: 'Clips' }] }, { name: 'Sound' }],
    ['A/A001', 'A/A002', 'B/B001', 'S001'],
  ],
  [
    'that does not tell cameras apart',
    [{ name: '{{reelNumber}}' }],
    ['001/A001', '002/A002', '001/B001', '001/S001'],
  ],
  ['without a place for cards', [{ name: 'Reports' }], ['A001', 'A002', 'B001', 'S001']],
])('gives each card a folder of its own in a template %s', (_case, template, expected) => {
  const folders = buildDayFolders(template, day, "Who's There?")
  expect(folders.ok && [...folders.folderOf.values()].map((path) => path.join('/'))).toEqual(expected)
  const paths = folders.ok ? pathsOf(folders.tree) : []
  expect(paths).toEqual(expect.arrayContaining(expected))
  // Camera cards must not make reel folders under SOUND, nor the sound card a camera folder.
  expect(paths.filter((path) => /SOUND\/[AB]|S_CAM/.test(path))).toEqual([])
})

it('leaves a copied card in its folder, and gives none of these to the next card', () => {
  const [first, second, ...others] = day.cards
  if (!first || !second) throw new Error('The day has two cards')
  const cards = [{ ...first, cardLabel: 'A000' }, { ...second, cardLabel: 'A001' }, ...others]
  const folder = ['CARDS', 'A001']
  // The first card was copied as A001 and keeps that folder under its new label. The second is now
  // called A001, but A001 and A001_2 are taken, the latter in small letters, so it gets A001_3.
  const copied = { own: { [first.id]: { ...first, folder } }, taken: [folder, ['cards', 'a001_2']] }
  const folders = buildDayFolders([], { ...day, cards, targetSubfolder: 'CARDS' }, 'Night', copied)
  const paths = folders.ok ? [...folders.folderOf.values()].map((path) => path.join('/')) : []
  expect(paths).toEqual(['CARDS/A001', 'CARDS/A001_3', 'CARDS/B001', 'CARDS/S001'])
})

it('puts the whole day below another folder, and says what keeps its folders from being made', () => {
  const [{ tree } = { tree: [] }] = builtInTemplates
  const inside = buildDayFolders(tree, { ...day, targetSubfolder: 'Jobs/{{date}}' }, 'Night')
  expect(inside).toMatchObject({
    tree: [{ name: 'Jobs', children: [{ name: '260218', children: [{ name: 'Night' }] }] }],
    reports: ['Jobs', '260218', 'Night', '260218_D02', 'Reports'],
  })
  const broken = buildDayFolders([{ name: 'a?' }, { name: '{{crew}}' }], day, 'Night')
  // Neither name depends on a card, so each is resolved once for the whole day and gives one
  // issue.
  expect(!broken.ok && broken.issues.map(({ code }) => code)).toEqual(['reserved_char', 'missing'])
})

it('keeps a film of any name nameable', () => {
  const names = ["Who's There?", 'Ende.', 'a/b:c', 'CON', 'Nacht\n2', 'x'].map(asFolderName)
  expect(names).toEqual(["Who's There-", 'Ende-', 'a-b-c', 'CON-', 'Nacht-2', 'x'])
  // The replacing and the checking use separate patterns, and this holds them together.
  expect(names.every((name) => validateFolderName(name).ok)).toBe(true)
})
