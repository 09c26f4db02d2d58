/*
 * Writes one word onto a page, saves it and reads it back with pdf.js, to see that hidden text can
 * be found and lies at its place for each rotation.
 */
import { degrees, PDFDocument } from '@cantoo/pdf-lib'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it } from 'vitest'
import { writeHiddenText } from './writeHiddenText'

it.each([0, 90, 180, 270])('lays words over their picture on a page turned by %i degrees', async (angle) => {
  const document = await PDFDocument.create()
  const page = document.addPage([400, 400])
  page.setRotation(degrees(angle))
  // No glyph for 漢 is in the font, so that sign is dropped.
  const word = { text: 'Größe漢', x: 0.25, y: 0.5, width: 0.2, height: 0.05 }
  await writeHiddenText(document, [{ page, words: [word], turns: 0 }])
  const opened = await (await getDocument({ data: await document.save(), verbosity: 0 }).promise).getPage(1)
  const { items } = await opened.getTextContent()
  const [item] = items as { str: string; transform: number[]; width: number }[]
  expect(item?.str.trim()).toBe('Größe')
  const [, , , , x = 0, y = 0] = item?.transform ?? []
  const seen = opened.getViewport({ scale: 1 }).convertToViewportPoint(x, y)
  // Across 0.25 * 400 = 100; down to the word's lower edge (0.5 + 0.05) * 400 = 220.
  expect(seen.map(Math.round)).toEqual([100, 220])
})
