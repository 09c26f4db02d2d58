/*
 * Tests the set-up of the fonts with the real generator and with a small object shaped like an
 * older one, then how the finished file is fetched from a generator that calls back, answers with
 * a promise or stays silent.
 */
import { describe, expect, it, vi } from 'vitest'
import { textOfPdf } from '../../../test/pdfText'
import {
  assertPdfGeneratorFontsRegistered,
  configurePdfGenerator,
  loadPdfGenerator,
  type PdfGenerator,
  readRegisteredVfs,
} from './pdfGenerator'
import { pdfRuns } from './pdfText'
import { getBlobFromGenerator } from './pdfUtils'

/**
 * Has a plain `vfs` map and no `addVirtualFileSystem`, so new files are merged into the map.
 */
const olderGenerator = (vfs: Record<string, string>) =>
  ({ vfs, fonts: { Other: { normal: 'other.ttf' } } }) as unknown as PdfGenerator

const generator = await loadPdfGenerator() // here it counts for no test's time limit

describe('fonts', () => {
  it('prints signs that the main font lacks', async () => {
    const definition = {
      content: [{ text: pdfRuns('Qty: 12 → 16 ■ 5.65″ Größe\u202F1, Nguyễn 🎬 ﬁx') }],
      defaultStyle: { font: 'Ubuntu' },
    }
    const blob = await getBlobFromGenerator(generator.createPdf(definition))
    // The narrow blank becomes a usual one, "ễ" falls back to "e", the film sign goes together
    // with one of its two blanks, and the ligature becomes "fi".
    expect(await textOfPdf(blob)).toEqual(['Qty: 12 → 16 ■ 5.65″ Größe 1, Nguyen fix'])
  })

  it('leaves "Ubuntu" as the only family and keeps other files of an older generator', () => {
    const generator = olderGenerator({ 'other.ttf': 'x' })
    configurePdfGenerator(generator, { 'Ubuntu-Regular.ttf': 'a', 'Ubuntu-Italic.ttf': 'b' })
    expect(Object.keys(generator.fonts ?? {})).toEqual(['Ubuntu'])
    expect(Object.keys(readRegisteredVfs(generator) ?? {})).toContain('other.ttf')
    // Two of the four required files were given, so the other two are named.
    expect(() => assertPdfGeneratorFontsRegistered(generator)).toThrow(
      / fonts not registered in virtual file system: missing Ubuntu-Bold.ttf, Ubuntu-BoldItalic.ttf$/,
    )
  })
})

describe('getBlobFromGenerator', () => {
  it('gives up on a generator that never answers', async () => {
    vi.useFakeTimers()
    // The expectation is attached before the clock moves; otherwise the rejection would come while
    // nobody handles it.
    const answer = expect(getBlobFromGenerator({ getBlob: () => undefined })).rejects.toThrow(/timed out/)
    await vi.advanceTimersByTimeAsync(30_000)
    await answer
  })

  it.each([
    ['calls back', (done: (blob: Blob) => void) => done(new Blob(['x']))],
    ['answers a promise', () => Promise.resolve(new Blob(['x']))],
  ])('takes the file from a generator that %s', async (_, getBlob) => {
    expect((await getBlobFromGenerator({ getBlob })).size).toBe(1)
  })
})
