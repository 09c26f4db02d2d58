import { PDFDocument } from '@cantoo/pdf-lib'
import type { Content as Node } from 'pdfmake/interfaces'
import { hasUsualSigns } from '../../../pdf/pdfText'
import { drawTable, placeLines } from './drawTable'
import { LinePen } from './LinePen'
import type { TablePage } from './layTable'
import { margin, tableTop } from './measures'

/**
 * The generator needs most of its time for the cells of a long table. So it only keeps their place free, and writes
 * what needs other fonts; `drawTables` does the rest.
 */
export const keepPlace = (table: TablePage, isFurther: boolean): Node => ({
  ...(isFurther && { pageBreak: 'before' }),
  margin: [0, table.height, 0, 0],
  stack: [
    // The next sheet would begin on a page without anything on it.
    { text: '', absolutePosition: { x: margin, y: tableTop } },
    ...placeLines(table)
      .filter(({ text }) => !hasUsualSigns(text))
      .map(
        ({ text, x, y, size, isHead }): Node => ({
          text,
          absolutePosition: { x, y },
          fontSize: size,
          noWrap: true,
          ...(isHead && { color: 'white' }),
        }),
      ),
  ],
})

/** Draws tables onto the pages that were kept free for them, by their numbers. */
export async function drawTables(pdf: Blob, tables: ReadonlyMap<number, TablePage>): Promise<Blob> {
  if (!tables.size) return pdf
  const document = await PDFDocument.load(await pdf.arrayBuffer(), { updateMetadata: false })
  const { context } = document
  const pen = await LinePen.open(document)
  const pages = document.getPages()
  for (const [number, table] of tables) {
    const node = pages[number - 1]?.node
    if (!node) continue
    const font = node.newFontDictionary('Cells', pen.font.ref).toString()
    const lines = placeLines(table).filter(({ text }) => hasUsualSigns(text))
    const content = context.register(context.flateStream(drawTable(table, lines, pen, font)))
    // The table lies below what the generator wrote.
    node.normalizedEntries().Contents?.insert(0, content)
  }
  return new Blob([(await document.save()) as Uint8Array<ArrayBuffer>], { type: 'application/pdf' })
}
