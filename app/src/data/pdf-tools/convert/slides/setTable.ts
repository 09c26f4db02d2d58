/*
 * Turns a table of a slide into one pdfmake node at an absolute position. The rows are first read
 * into a grid in which covered places are null, then the columns are narrowed to the room right of
 * the frame, and the texts' scale is lowered until the measured height fits. Measuring and setting
 * use the same widths, padding and scale, so a change to one has to be made in the others too.
 */
import type { Content as Node, TableCell } from 'pdfmake/interfaces'
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { readFill } from './colors'
import { readTextBody, type SlideParagraph } from './readTextBody'
import { measureTexts, setParagraphs } from './setText'
import { type Frame, type Source, unitsPerPoint } from './source'

/**
 * Points kept free on each side of a cell. The widths and heights below count it as well, not just
 * the layout.
 */
const padding = 4

interface Cell {
  paragraphs: SlideParagraph[]
  columns: number
  rows: number
  fill?: string
  place?: 'middle' | 'bottom'
}

/**
 * An anchor that isn't listed gives undefined, and the cell then gets no alignment of its own.
 */
const places: Readonly<Record<string, Cell['place']>> = { ctr: 'middle', b: 'bottom' }

/**
 * A covered cell stays in its row as null, so that a cell's index is also its column.
 */
function readRows(table: XmlElement, source: Source): (Cell | null)[][] {
  return elementsNamed('tr', table).map((row) =>
    row.children.flatMap((cell): (Cell | null)[] => {
      if (cell.name !== 'tc') return []
      // Covered by one that is merged.
      if (cell.attributes.hMerge === '1' || cell.attributes.vMerge === '1') return [null]
      const body = childOf(cell, 'txBody')
      return [
        {
          paragraphs: body ? readTextBody(body, cell, [], source) : [],
          columns: Number(cell.attributes.gridSpan ?? 1),
          rows: Number(cell.attributes.rowSpan ?? 1),
          fill: readFill(childOf(cell, 'tcPr'), source)?.color,
          place: places[childOf(cell, 'tcPr')?.attributes.anchor ?? ''],
        },
      ]
    }),
  )
}

/** A ruled table at its place; its texts become smaller until it ends on the slide. */
export function setTable(table: XmlElement, frame: Frame, page: Frame, source: Source): Node[] {
  const widths = elementsNamed('gridCol', table).map(
    ({ attributes }) => Number(attributes.w ?? 0) / unitsPerPoint,
  )
  const rows = readRows(table, source).filter((row) => row.length > 0)
  if (!widths.length || !rows.length) return []
  // Never enlarges. With 660 points of room and columns of 879, the sum that starts at 1 is 880
  // and the factor 0.75; that start also prevents a division by zero.
  const shrink = Math.min(
    1,
    (page.width - Math.max(0, frame.x)) / widths.reduce((sum, width) => sum + width, 1),
  )
  // The generator adds padding and lines to a width, so they are taken off here: 100 points leave
  // 91.5.
  const inner = widths.map((width) => Math.max(4, width * shrink - 2 * padding - 0.5))
  // A merged cell also gains the padding between its columns: two of 91.5 give 191.
  const widthOf = (column: number, count: number) =>
    inner.slice(column, column + count).reduce((sum, width) => sum + width + 2 * padding, -2 * padding)
  // Cells that span rows count as 0 here, because their text spreads over several rows.
  const heightAt = (scale: number) =>
    rows.reduce((total, row) => {
      const heights = row.map((cell, column) =>
        cell && cell.rows === 1 ? measureTexts(cell.paragraphs, widthOf(column, cell.columns), scale) : 0,
      )
      return total + Math.max(0, ...heights) + 2 * padding + 0.5
    }, 0)
  let scale = 1
  // Stops near a quarter of the size even if the table is still too high.
  while (scale > 0.25 && heightAt(scale) > page.height - frame.y) scale -= 0.05
  // Rows are as high as on the slide, unless their texts had to become smaller.
  const heights = elementsNamed('tr', table).map(({ attributes }) =>
    scale < 1 ? 0 : Number(attributes.h ?? 0) / unitsPerPoint - 2 * padding,
  )
  // Goes by the columns and not by the row's cells, since pdfmake wants an entry for each column,
  // also under a span.
  const body = rows.map((row) =>
    widths.map((_, column) => {
      const cell = row[column]
      if (!cell) return ''
      return {
        stack: setParagraphs(cell.paragraphs, scale),
        ...(cell.columns > 1 && { colSpan: Math.min(cell.columns, widths.length - column) }),
        ...(cell.rows > 1 && { rowSpan: cell.rows }),
        ...(cell.fill && { fillColor: cell.fill }),
        ...(cell.place && { verticalAlignment: cell.place }),
      }
    }),
  )
  const ruled: TableCell = {
    table: { widths: inner, heights, body },
    layout: {
      hLineWidth: () => 0.5,
      vLineWidth: () => 0.5,
      hLineColor: () => '#B3B3B3',
      vLineColor: () => '#B3B3B3',
      paddingLeft: () => padding,
      paddingRight: () => padding,
      paddingTop: () => padding,
      paddingBottom: () => padding,
    },
    // The generator puts the colors of cells behind all else on the page, but not behind the aligned cell around them.
    verticalAlignment: 'top',
  }
  return [
    {
      table: { widths: ['auto'], body: [[ruled]] },
      layout: {
        defaultBorder: false,
        paddingLeft: () => 0,
        paddingRight: () => 0,
        paddingTop: () => 0,
        paddingBottom: () => 0,
      },
      absolutePosition: {
        x: Math.max(0, frame.x),
        y: Math.max(0, Math.min(frame.y, page.height - heightAt(scale))),
      },
    },
  ]
}
