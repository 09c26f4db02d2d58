/*
 * Runs whole tools on made-up PDFs and searches the unpacked results for texts that should be
 * gone, while checking that the wanted content is still there. Unpacking comes first because
 * compressed streams would hide a leftover from a plain search.
 */
import { fileURLToPath } from 'node:url'
import { PDFDocument } from '@cantoo/pdf-lib'
import { expect, it, vi } from 'vitest'
import { openPdf } from './qpdf/structure'
import { asFile, makeOddPdf, makePdf, readTexts, runTool, secrets, unpack, utf16 } from './testing/testPdfs'

// The tests need a path on disk where the app imports a URL for the engine.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

/** Which of the secrets the unpacked file still tells, in any writing. */
async function findSecrets(bytes: Uint8Array): Promise<string[]> {
  const text = (await unpack(bytes)).toLowerCase()
  return Object.entries(secrets)
    .filter(([, secret]) => text.includes(secret.toLowerCase()) || text.includes(utf16(secret)))
    .map(([kind]) => kind)
}

// Each row names the kinds that may stay, in the order of `secrets`, since the lists are compared
// with their order.
it.each([
  ['remove-metadata', ['note', 'script', 'attachment', 'layer']],
  ['sanitize-pdf', []],
  ['remove-annotations', ['author', 'xmp', 'script', 'attachment', 'layer', 'place']],
])('%s leaves nothing of what it takes out in the unpacked file', async (slug, left) => {
  const odd = await makeOddPdf()
  // Proves that the search finds every secret beforehand; otherwise a missing one would pass as
  // removed.
  expect(await findSecrets(new Uint8Array(await odd.arrayBuffer()))).toEqual(Object.keys(secrets))
  const { bytes, result } = await runTool(slug, [odd])
  expect(await findSecrets(bytes)).toEqual(left)
  expect((await readTexts(result))[0]).toContain('Seen')
})

it('sanitizing keeps what was filled in, and the links', async () => {
  const { bytes, result } = await runTool('sanitize-pdf', [await makeOddPdf()])
  expect((await readTexts(result))[0]).toContain('Filled')
  expect(await unpack(bytes)).toContain('https://example.org')
})

it('leaves nothing of deleted pages, also where a file holds its older version', async () => {
  // Saving then appends the change, so the original bytes stay in front of it in the file.
  const source = await PDFDocument.load(await (await makePdf('a.pdf', ['Open', 'Hidden'])).arrayBuffer(), {
    forIncrementalUpdate: true,
  })
  source.setSubject('new')
  const appended = asFile(await source.save())
  const { bytes } = await runTool('delete-pages', [appended], { range: '2' })
  const text = await unpack(bytes)
  expect(text).toContain('(Open)')
  // The title could survive as plain text, as UTF-16 or as hex digits, so all three are looked
  // for.
  expect(text).not.toMatch(
    new RegExp(`Hidden|${utf16('Hidden')}|${Buffer.from('Hidden').toString('hex')}`, 'i'),
  )
})

it('says the same of a file in both places for it', async () => {
  // The angle brackets need escaping in XML, and "Ł" is outside Latin-1, so careless writing would
  // show.
  const { bytes } = await runTool('edit-metadata', [await makeOddPdf()], {
    Title: 'Drehplan <3>',
    Author: 'Łucja',
  })
  const { readProperties } = await import('./metadata/properties')
  const document = await openPdf(bytes)
  const facts = () => Object.fromEntries(readProperties(document))
  expect(facts()).toMatchObject({ Title: 'Drehplan <3>', Author: 'Łucja' })
  // With the Info dictionary gone, the second reading can only come from the other place.
  document.context.trailerInfo.Info = undefined
  expect(facts()).toEqual({ Title: 'Drehplan <3>', Author: 'Łucja' })
})
