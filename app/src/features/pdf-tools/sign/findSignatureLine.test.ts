/*
 * Checks `findSignatureLine` against real PDFs, made with pdf-lib and opened with pdf.js.
 */
import { PDFDocument } from '@cantoo/pdf-lib'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it } from 'vitest'
import { findSignatureLine } from './findSignatureLine'

// The two numbers are the bounds for x; the label itself starts at 90.
it.each([
  ['behind a colon', 'Signature:', 100, 170],
  ['on a line that was typed', 'Unterschrift: ____________________', 150, 200],
  [
    'on the second of two lines',
    'Ort, Datum: __________________  Unterschrift Produktion: __________________',
    320,
    430,
  ],
])('finds where to sign, %s', async (_, label, from, to) => {
  const document = await PDFDocument.create()
  document.addPage([595, 842]).drawText(label, { x: 90, y: 200, size: 11 })
  // An annex without a label, so the search has to go back from the last page to the first.
  document.addPage([595, 842]).drawText('Annex 1', { x: 90, y: 700 })
  const { page, x, baseline } = await findSignatureLine(
    await getDocument({ data: await document.save(), verbosity: 0 }).promise,
  )
  expect(page).toBe(1)
  // PDF counts from the bottom and the result from the top: 842 - 200 is the text's baseline, and
  // the line lies 4 points lower.
  expect(baseline).toBeCloseTo(842 - 200 + 4, 0)
  expect(x).toBeGreaterThan(from)
  expect(x).toBeLessThan(to)
})
