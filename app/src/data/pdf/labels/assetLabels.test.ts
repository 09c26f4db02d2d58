/*
 * Prints gear labels on three sheet sizes, reads the codes back from the PDF and compares them
 * with what went in.
 */
import { expect, it } from 'vitest'
import {
  type AssetLabel,
  buildGearSetQrTarget,
  buildOwnedGearQrTarget,
  parseAssetQr,
} from '@/data/owned-gear'
import { codesOfPdf } from '../../../../test/codesOfPdf'
import { printedTexts } from '../../../../test/pdfText'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { makeDocument } from '..'

const origin = 'https://planning.camera-department.example'
/**
 * Pads the index to twelve digits, so each index has its own id of the same length.
 */
const idOf = (index: number) => `0f3c9a52-7d1e-4b8a-9c34-${String(index).padStart(12, '0')}`

it('prints codes that a reader finds on every sheet, and leaves out stickers that are gone', async () => {
  stubPdfWorker()
  // The 300 letters without a space test that an overlong name stays on the sheet.
  const items = Array.from({ length: 20 }, (_, index) =>
    buildOwnedGearQrTarget({ id: idOf(index), label: `Lens ${index} ${'W'.repeat(300)}` }, { origin }),
  )
  const set = buildGearSetQrTarget({ id: `gs_${idOf(99)}`, name: '日本' }, undefined, origin)
  const labels = [...items, set].filter((label) => label !== null) satisfies AssetLabel[]
  // With 10 places skipped, a sheet of 21 has 11 left, one of 14 has 4 and one of 24 has 14.
  for (const [sheet, onFirst] of [
    ['3x7', 11],
    ['2x7', 4],
    ['3x8', 14],
  ] as const) {
    const pdf = await makeDocument('assetLabels', 'en', { sheet, start: 10, labels, owner: 'Mira, 0170 1' })
    const pages = await codesOfPdf(pdf)
    expect(pages[0]).toHaveLength(onFirst)
    const ids = pages.flat().map((text) => parseAssetQr(text))
    expect(ids).toHaveLength(labels.length)
    expect(ids).toContainEqual({ kind: 'item', id: idOf(19) })
    expect(ids).toContainEqual({ kind: 'set', id: `gs_${idOf(99)}` })
    // An A4 page is about 595 points wide, so no text may run past its right edge.
    for (const { right } of (await printedTexts(pdf)).flat()) expect(right).toBeLessThan(595)
  }
})
