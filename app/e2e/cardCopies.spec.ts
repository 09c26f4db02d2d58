/*
 * Copies simulated camera cards to simulated drives through a real Chromium and compares the files
 * on disk afterwards. Cards and drives are folders of the shared reader: renaming one pulls it
 * out, renaming it back plugs it in again. Inside the page, window.tools starts a copy under an
 * id, and ended gives its final state, so a test can disturb the copy in between. The first three
 * tests belong together, as the copy called one and its drives pass from each to the next.
 */
import { randomBytes } from 'node:crypto'
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'
import { dropFolders, headlessShell, startCardReader } from './support/cardReader'
import { canMount, checkList, fillCard, findDifferences, megabyte, mountSmallDrive } from './support/cards'
import { expect, test } from './support/test'

// Real folders: what a browser leaves on a full or a pulled drive can't be guessed.
test.skip(!headlessShell, 'needs Chromium’s headless shell (Debian: chromium-headless-shell)')
// The tests share one reader and its folders, and the second and third need the copy that the
// first has made. Run in another order or side by side, they would find no such copy.
test.describe.configure({ mode: 'serial' })

let reader: Awaited<ReturnType<typeof startCardReader>>
test.beforeAll(async () => {
  reader = await startCardReader()
})
// The question mark covers a reader that failed to start, so that the clean-up doesn't hide the
// first error.
test.afterAll(() => reader?.stop())

const fill = (name: string, content?: { clips?: number; small?: number }) =>
  fillCard(reader.plug(name), content)

/**
 * Chromium writes to a .crswap file beside the target and swaps it in on closing, so one that
 * remains is an unfinished write.
 */
const leftovers = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((path) => path.endsWith('.crswap'))

test('a card goes to two drives, and goes on after the browser was killed', async () => {
  const card = fill('A001')
  const drives = [reader.plug('Shuttle'), reader.plug('Archive')]
  // A browser that is killed while it writes an empty file, or a list, leaves these.
  for (const drive of drives) {
    const copy = join(drive, 'Night/A_CAM/A001')
    mkdirSync(copy, { recursive: true })
    // Both the empty target and its swap file lie there beforehand, for a file of the card as well
    // as for the hash list. The copy must get past them and clear the swap files away.
    for (const left of ['/empty.bin', '/empty.bin.crswap', '.mhl', '.mhl.crswap'])
      writeFileSync(copy + left, '')
  }
  let page = await reader.openPage()
  await dropFolders(page, [card, ...drives])
  await page.evaluate(() => window.tools.copy('one', ['Night', 'A_CAM', 'A001']))
  // Killing the browser after more than 20 of 106 files makes sure that the copy is neither
  // untouched nor finished.
  await page.waitForFunction(() => (window.tools.read('one')?.drives[0]?.copied ?? 0) > 20)
  page = await reader.kill(page)

  // The new browser knows the copy only after loadCopies has read back what was kept. It is then
  // marked as interrupted and waits for continueCopy.
  const found = await page.evaluate(async () => {
    await window.tools.loadCopies()
    return window.tools.read('one')
  })
  expect(found).toMatchObject({ status: 'failed', stop: 'interrupted', files: 106 })
  const result = await page.evaluate(async () => {
    await window.tools.continueCopy('one')
    return window.tools.ended('one')
  })
  expect(result).toMatchObject({ status: 'completed', files: 106, problems: [] })
  for (const drive of drives) {
    const copy = join(drive, 'Night/A_CAM/A001')
    expect(findDifferences(card, copy)).toEqual([])
    expect(leftovers(drive)).toEqual([])
    // The list beside the copy has to cover all 106 files, also those written before the browser
    // was killed.
    expect(checkList(`${copy}.mhl`)).toBe(106)
  }
})

const flippedClip = 'Night/A_CAM/A001/Clips/A001C002.mov'

/** The second time the clip is whole again. */
function flipBit() {
  const file = join(reader.pathOf('Shuttle'), flippedClip)
  const content = readFileSync(file)
  // XOR with 1 turns the lowest bit over, so 6 becomes 7 and a second call makes it 6 again. The
  // file keeps its length, and the clip must be longer than 30 megabytes for this byte to exist.
  content.writeUInt8(content.readUInt8(30 * megabyte) ^ 1, 30 * megabyte)
  writeFileSync(file, content)
}

test('one flipped bit on a drive is found, and nothing else', async () => {
  const page = await reader.openPage()
  const drive = reader.pathOf('Shuttle')
  await dropFolders(page, [drive])
  expect(await page.evaluate(() => window.tools.verify())).toMatchObject({
    files: 106,
    equal: 106,
    problems: [],
    unlisted: [],
  })
  // The bit stays flipped when this test ends, and the next one counts on it.
  flipBit()
  expect(await page.evaluate(() => window.tools.verify())).toMatchObject({
    files: 106,
    equal: 105,
    problems: [{ path: flippedClip, kind: 'differs' }],
  })
})

test('a drive that was plugged in again is read back from the drive itself', async () => {
  const page = await reader.openPage()
  await page.evaluate(async () => {
    await window.tools.loadCopies()
    await window.tools.rereadCopies('one')
  })
  // The function runs inside the page and can't see variables of the test, so the index and the
  // wanted state are handed over as arguments.
  const awaits = (index: number, wanted: string) =>
    page.waitForFunction(([place, state]) => window.tools.read('one')?.drives[place]?.awaits === state, [
      index,
      wanted,
    ] as const)
  // The drives are asked for one after the other. Each rename waits until the page has asked for
  // it, since a drive that vanished earlier would not answer the question.
  for (const [index, name] of ['Shuttle', 'Archive'].entries()) {
    await awaits(index, 'unplug')
    renameSync(reader.pathOf(name), reader.pathOf(`${name} (ejected)`))
    await awaits(index, 'plug')
    renameSync(reader.pathOf(`${name} (ejected)`), reader.pathOf(name))
  }
  // Here the path starts at the card's own folder, while verify above gives it from the root of
  // the drive. The first drive confirms 105 of 106 files, and one bad drive is enough to mark the
  // whole copy.
  expect(await page.evaluate(() => window.tools.ended('one'))).toMatchObject({
    status: 'verification-issue',
    problems: [{ path: 'Clips/A001C002.mov', kind: 'differs' }], // the flipped bit
    drives: [
      { status: 'verification-issue', wasUnplugged: true, verified: 105 },
      { status: 'completed', wasUnplugged: true, verified: 106 },
    ],
  })
  // With 'now' the files are read again without asking for the drive to be unplugged, so no
  // renaming is needed.
  const statusNow = () =>
    page.evaluate(async () => {
      await window.tools.rereadCopies('one', 'now')
      return (await window.tools.ended('one')).status
    })
  flipBit()
  expect(await statusNow()).toBe('completed') // Somebody has put the clip right by hand.
  flipBit()
  expect(await statusNow()).toBe('verification-issue')
  // Going on with a copy that has a verification issue replaces the clip that differs, which the
  // comparison with the card then proves.
  const repaired = await page.evaluate(async () => {
    await window.tools.continueCopy('one')
    return window.tools.ended('one')
  })
  expect(repaired).toMatchObject({ status: 'completed', problems: [] })
  expect(findDifferences(reader.pathOf('A001'), join(reader.pathOf('Shuttle'), 'Night/A_CAM/A001'))).toEqual(
    [],
  )
})

test('a pulled drive or card stops nothing else, and another card never goes on in its place', async () => {
  const card = fill('B001', { clips: 4 })
  const one = reader.plug('One')
  const two = reader.plug('Two')
  const page = await reader.openPage()
  await dropFolders(page, [card, one, two])
  const goOn = () =>
    page.evaluate(async () => {
      await window.tools.continueCopy('two')
      return window.tools.ended('two')
    })
  await page.evaluate(() => window.tools.copy('two', ['B001']))
  // The drive is pulled once more than one file has reached the first drive, so that it happens in
  // the middle of the copy.
  await page.waitForFunction(() => (window.tools.read('two')?.drives[0]?.copied ?? 0) > 1)
  renameSync(two, `${two} (pulled)`)
  const first = await page.evaluate(() => window.tools.ended('two'))
  expect(first).toMatchObject({
    status: 'failed',
    stop: null,
    drives: [{ status: 'completed' }, { status: 'failed', stop: 'drive-gone' }],
  })
  expect(findDifferences(card, join(one, 'B001'))).toEqual([])
  // The page must not create the folder anew at the old path, where the files would land beside
  // the drive instead of on it.
  expect(existsSync(two)).toBe(false)

  renameSync(`${two} (pulled)`, two)
  renameSync(card, `${card} (pulled)`)
  expect(await goOn()).toMatchObject({
    status: 'failed',
    stop: 'card-gone',
    drives: [{ status: 'completed' }, { status: 'failed' }],
  })
  // The new card has the same name and the same number of clips, but it isn't the one the copy
  // began with. A name alone must not be enough to go on.
  fill('B001', { clips: 4 })
  expect(await goOn()).toMatchObject({ status: 'failed', stop: 'other-card' })
  renameSync(card, `${card} (other)`)
  renameSync(`${card} (pulled)`, card)
  // The first drive already has everything, so the copy must complete without it while the second
  // one catches up.
  renameSync(one, `${one} (on its way)`)
  expect(await goOn()).toMatchObject({ status: 'completed', problems: [] })
  expect(findDifferences(card, join(two, 'B001'))).toEqual([])
  expect(leftovers(two)).toEqual([])
})

test('a full drive leaves the other alone, and takes the rest once it has room', async () => {
  test.skip(!canMount, 'only root can mount a small drive')
  const card = fill('D001')
  const large = reader.plug('Large')
  const full = reader.plug('Full')
  // A size of 70 is too small for this card and the later 300 is enough, so the same copy first
  // fails and then completes on the same drive.
  const drive = mountSmallDrive(full, 70)
  try {
    const page = await reader.openPage()
    await dropFolders(page, [card, large, full])
    const first = await page.evaluate(async () => {
      await window.tools.copy('full', ['D001'])
      return window.tools.ended('full')
    })
    expect(first.drives).toMatchObject([{ status: 'completed' }, { status: 'failed', stop: 'drive-full' }])
    expect(leftovers(full)).toEqual([])
    drive.resize(300)
    const second = await page.evaluate(async () => {
      await window.tools.continueCopy('full')
      return window.tools.ended('full')
    })
    expect(second).toMatchObject({ status: 'completed', problems: [] })
    expect(findDifferences(card, join(full, 'D001'))).toEqual([])
    await page.close()
  } finally {
    // Unmounted even when an expectation fails, or the small drive would stay mounted after the
    // test.
    drive.unmount()
  }
})

test('nothing on a drive is overwritten, and no card passes with a file missing', async () => {
  const card = fill('C001', { clips: 1, small: 3 })
  const drive = reader.plug('Third')
  const copy = join(drive, 'C001')
  // The name has 250 characters and fits the usual limit of 255, but with the 7 of .crswap it
  // comes to 257. The card can therefore hold the file, while the browser can't write it to the
  // drive.
  const long = `${'n'.repeat(246)}.mov`
  writeFileSync(join(card, long), 'long')
  mkdirSync(join(copy, 'Meta'), { recursive: true })
  const there = { 'Meta/0.xml': 'other', 'Meta/1.xml': randomBytes(10_000), 'camera.mhl': 'not a hash list' }
  for (const [path, content] of Object.entries(there)) writeFileSync(join(copy, path), content)
  // Gives the file a time in 1970, far from that of the card's file. The check for collisions
  // names just this one, while the copy itself also refuses Meta/1.xml.
  utimesSync(join(copy, 'Meta/0.xml'), 1, 1)
  // As a page leaves it that was closed while it copied: it gives way to the clip.
  mkdirSync(join(copy, 'Clips'))
  writeFileSync(join(copy, 'Clips/C001C001.mov'), '')

  const page = await reader.openPage()
  const empty = reader.plug('Fourth')
  const pulled = reader.plug('Fifth')
  await dropFolders(page, [card, drive, empty, pulled])
  await page.evaluate(() => window.tools.collisions(['none'])) // Keeps the folders while all are there.
  renameSync(pulled, `${pulled} (pulled)`)
  // Drives are numbered in the order they were dropped, without the card: Third is Drive 1 and the
  // pulled Fifth is Drive 3. The empty Fourth has nothing to report.
  expect(await page.evaluate(() => window.tools.collisions(['C001']))).toEqual({
    totalCollisions: 1,
    collisions: [{ destinationLabel: 'Drive 1', count: 1, sample: ['Meta/0.xml'] }],
    unreadable: ['Drive 3'],
  })

  await dropFolders(page, [card, drive])
  const result = await page.evaluate(async () => {
    await window.tools.copy('three', ['C001'])
    return window.tools.ended('three')
  })
  expect(result.status).toBe('verification-issue')
  // Turned into an object so that the order of the problems doesn't matter. The empty clip is
  // absent from it, as it was replaced and not kept.
  expect(Object.fromEntries(result.problems.map(({ path, kind }) => [path, kind]))).toEqual({
    'Meta/0.xml': 'exists',
    'Meta/1.xml': 'exists',
    [long]: 'name-too-long',
  })
  for (const [path, content] of Object.entries(there))
    expect(readFileSync(join(copy, path)).equals(Buffer.from(content)), path).toBe(true)
  // A hash list beside the copy would vouch for a card that isn't completely there.
  expect(existsSync(`${copy}.mhl`)).toBe(false)

  // The card is dropped a second time as its own drive. The copy must stop before it creates a
  // folder inside the card.
  await dropFolders(page, [card, card])
  const onItself = await page.evaluate(async () => {
    await window.tools.copy('four', ['C001'])
    return window.tools.ended('four')
  })
  expect(onItself).toMatchObject({ status: 'failed', stop: 'same-place' })
  expect(existsSync(join(card, 'C001'))).toBe(false)
})

test('a card whose recorder keeps hash lists can be copied again, and is known again', async () => {
  const card = fill('E001', { clips: 1, small: 3 })
  mkdirSync(join(card, 'ascmhl'))
  // The chain starts without an entry, so those found later were added by the copies.
  const chain = '<ascmhldirectory xmlns="urn:ASC:MHL:DIRECTORY:v2.0">\n</ascmhldirectory>'
  writeFileSync(join(card, 'ascmhl/ascmhl_chain.xml'), chain)
  const page = await reader.openPage()
  await dropFolders(page, [card, reader.plug('Sixth'), reader.plug('Seventh')])
  const copyAs = (id: string) =>
    page.evaluate(async (name) => {
      await window.tools.copy(name, ['E001'])
      return window.tools.ended(name)
    }, id)
  expect(await copyAs('first')).toMatchObject({ status: 'completed', problems: [] })
  // The first copy has changed the chain on the drive, and this must not count as a collision with
  // the card.
  expect(await page.evaluate(() => window.tools.collisions(['E001']))).toMatchObject({ totalCollisions: 0 })
  expect(await copyAs('again')).toMatchObject({ status: 'completed', problems: [] })
  const copied = readFileSync(join(reader.pathOf('Sixth'), 'E001/ascmhl/ascmhl_chain.xml'), 'utf8')
  // Two copies to the same drive leave two entries: the second adds to the chain and does not
  // replace it.
  expect(copied.match(/<hashlist /g)).toHaveLength(2)

  writeFileSync(join(card, '.DS_Store'), 'left by a Mac')
  const survey = () => page.evaluate(() => window.tools.survey())
  // Sorted because the order of the earlier copies is not part of what is checked. A .DS_Store
  // file leaves the card recognisable, whereas one more clip makes it a new card.
  expect((await survey()).earlierCopies?.toSorted()).toEqual(['again', 'first'])
  writeFileSync(join(card, 'new.mov'), 'one more clip')
  expect((await survey()).earlierCopies).toEqual([])
})
