/*
 * Tests what the hash lists let one expect of files, and which files no list names. The lists are
 * written as text and read by the real parser, so parsing and expectedFiles are tested together.
 * The tests share two fixtures: a history of two generations in the folder A, and a single older
 * list that lies beside the folder B.
 */
import { expect, it } from 'vitest'
import { type HashList, parseHashList } from '../hash-lists/parseHashLists'
import { expectedFiles, findUnlisted } from './expectedFiles'
import type { FoundList } from './findHashLists'

const digest = (sign: string) => sign.repeat(16)
const listed = (path: string, sign: string, more = '', action = 'original') =>
  `<hash><path size="4">${path}</path><xxh64 action="${action}">${digest(sign)}</xxh64>${more}</hash>`
const ascList = (hashes: string) =>
  `<hashlist version="2.0"><ignore><pattern>*.tmp</pattern></ignore><hashes>${hashes}</hashes></hashlist>`
const found = (path: string, generation: number, text: string): FoundList => ({
  path,
  generation,
  fault: null,
  list: parseHashList(text) as HashList,
  base: path.replace(/(ascmhl\/)?[^/]+$/, ''),
})

/**
 * The second generation notes a failed hash for notes.txt and renames old.mov, so the digests of
 * the first have to last: a for notes.txt, b for new.mov.
 */
const history = [
  found('A/ascmhl/0001_A.mhl', 1, ascList(listed('notes.txt', 'a') + listed('old.mov', 'b'))),
  found(
    'A/ascmhl/0002_A.mhl',
    2,
    ascList(
      listed('notes.txt', 'f', '', 'failed') + listed('new.mov', 'b', '<previousPath>old.mov</previousPath>'),
    ),
  ),
]
const beside = found(
  'B.mhl',
  0,
  `<hashlist version="1.1"><hash><file>B/a.mov</file><xxhash64>0102030405060708</xxhash64></hash></hashlist>`,
)

it('compares with the first hash of a file, not with the one of its damage, and follows new names', () => {
  const wanted = [...expectedFiles(history).values()].map(({ path, wants }) => [path, wants[0]?.digests])
  expect(wanted).toEqual([
    ['A/notes.txt', [digest('a')]],
    ['A/new.mov', [digest('b')]],
  ])
})

it('takes the digest of an older list in both orders of its bytes', () => {
  expect(expectedFiles([beside]).get('B/a.mov')?.wants).toEqual([
    { kind: 'xxhash64be', digests: ['0102030405060708', '0807060504030201'] },
  ])
})

it('misses files in the folders alone of which a list speaks, without those that it ignores', () => {
  // x.tmp falls to the list's own pattern, .DS_Store and the ascmhl folder to the fixed ones;
  // Reports lies in no folder that a list covers.
  const paths = ['A/notes.txt', 'A/more.mov', 'A/x.tmp', 'A/.DS_Store', 'A/ascmhl/0001_A.mhl', 'B/b.mov']
  expect(findUnlisted([...paths, 'Reports/day.pdf', 'B.mhl'], [...history, beside])).toEqual([
    'A/more.mov',
    'B/b.mov',
  ])
})
