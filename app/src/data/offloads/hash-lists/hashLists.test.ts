/*
 * Checks the hash lists by a round trip: what both builders write has to come back from the parser
 * with the same paths, sizes and hashes, and without issues. Further tests give the readers
 * flawed, cut or foreign input, which is to be answered with codes and not with exceptions. The
 * last one extends a chain twice and looks whether the earlier text stays.
 */
import { expect, it } from 'vitest'
import { addToChain, nameOfGeneration } from './ascHistory'
import { buildAscMhlV2, buildMhlV11, type MhlFile } from './buildHashLists'
import { type HashList, parseHashList } from './parseHashLists'
import { largestList, readMhlFile } from './readMhlFile'

/**
 * The path has signs that XML must escape. There are no dates, so the builders have to fall back
 * or leave them out.
 */
const file: MhlFile = {
  path: 'A001/Clips & "more"/<1>.mov',
  sizeBytes: 1024,
  xxhash64be: '0ea03b369a463d9d',
  sha256: 'a'.repeat(64),
}
/**
 * "then" is no date, so it is easy to find wherever `finishDate` fills in for a missing
 * `hashDate`.
 */
const creator = { username: 'Mira', hostname: 'cart', startDate: '2026-02-18T18:40:00Z', finishDate: 'then' }
const read = (text: string) => parseHashList(text) as HashList
const codes = ({ issues }: HashList) => issues.map(({ code, index }) => `${code} ${index}`)

it.each([
  ['mhl-1.1', buildMhlV11],
  ['asc-mhl-2.0', buildAscMhlV2],
])('reads back what it writes as %s', (format, build) => {
  const dated = { ...file, path: 'b', modificationDate: '2026-02-18T17:00:00Z', hashDate: 'now' }
  const text = build([file, dated], creator)
  // Counts an attribute in the newer format and an opening tag in the classic one; a closing tag
  // matches neither. Just `dated` has such a date, hence one.
  expect(text.match(/lastmodificationdate(?==|>2)/g)).toHaveLength(1)
  expect(text.match(/hashdate(=")?>?then/g)?.length).toBeGreaterThan(0)
  const { xxhash64be, sha256 } = file
  expect(read(text)).toMatchObject({
    ok: true,
    format,
    issues: [],
    entries: [
      { path: file.path, size: 1024, hashes: { xxhash64be, sha256 }, index: 0 },
      { path: 'b', modificationDate: '2026-02-18T17:00:00Z', index: 1 },
    ],
  })
})

it('keeps what it can of a list by somebody else, and says what is wrong with the rest', () => {
  const list = read(`<hashlist version="1.1">
    <hash><size>4</size></hash>
    <hash><file> ./ </file></hash>
    <hash><file>Clips\\a.mov</file><size>-5</size><xxhash64>0EA03B369A463D9D</xxhash64><xxh64>1</xxh64></hash>
    <hash><file>b.mov</file><size>7</size><xxhash64be>0ea03b369a463d9</xxhash64be></hash>
  </hashlist>`)
  // " ./ " shrinks to nothing, "-5" counts as 0, and 15 digits are one too few for a hash. The
  // first two give no entry, yet the later ones keep their places 2 and 3.
  expect(codes(list)).toEqual(['missing_file 0', 'empty_path 1', 'invalid_size 2', 'no_hashes 3'])
  expect(list.entries).toMatchObject([
    { path: 'Clips/a.mov', size: 0, hashes: { xxhash64be: '0ea03b369a463d9d' } },
    { path: 'b.mov', size: 7, hashes: {} },
  ])
  expect(codes(read('<hashlist version="2.0"/>'))).toEqual(['no_hashes_container -1'])
})

it('knows a list that was cut off, and what is none', async () => {
  const text = buildMhlV11([file, file], creator)
  // The last 200 characters reach into the second entry, so the first one is still whole.
  const cut = read(text.slice(0, -200))
  expect(cut.entries).not.toHaveLength(0)
  expect(codes(cut)).toContain('damaged -1')
  // The handles below get one step further each time. The one that is too large has no `text`, so
  // the code would be another if the size weren't looked at first.
  const codeOf = async (handle: object) => {
    const result = await readMhlFile(handle)
    return result.ok ? null : result.code
  }
  const gone = () => Promise.reject(new Error('gone'))
  expect(await codeOf({})).toBe('invalid_handle')
  expect(await codeOf({ getFile: gone })).toBe('file_unreadable')
  expect(await codeOf({ getFile: async () => ({ size: largestList + 1 }) })).toBe('too_large')
  expect(await codeOf({ getFile: async () => ({ size: 4, text: gone }) })).toBe('read_failed')
  expect(await codeOf({ getFile: async () => new Blob(['a note']) })).toBe('no_hash_list')
})

it('goes on with the history of a card without changing what others wrote there', async () => {
  const name = nameOfGeneration(1, 'A001', '2026-12-24T05:40:00.123Z')
  expect(name).toBe('0001_A001_2026-12-24_054000Z.mhl')
  const chain = await addToChain(null, name, '')
  // The id of nothing, as the standard gives it.
  expect(chain).toContain(
    '<c4>c459dsjfscH38cYeXXYogktxf4Cd9ibshE3BHUo6a58hBXmRQdZrAkZzsWcbWtDg5oQstpDuni4Hirj75GEmTc1sFT</c4>',
  )
  const next = await addToChain(chain, nameOfGeneration(2, 'A001', '2026-12-25T05:40:00Z'), 'list')
  // Without its closing tag the old chain must be the beginning of the new one. The "?" makes this
  // fail if there was no chain.
  expect(next?.startsWith(chain?.replace(/\s*<\/ascmhldirectory>$/, '') ?? '?')).toBe(true)
  expect(next?.match(/sequencenr="\d"/g)).toEqual(['sequencenr="1"', 'sequencenr="2"'])
  expect(await addToChain('half a fi', name, '')).toBeNull()
})
