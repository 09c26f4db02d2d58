import type { Content } from 'pdfmake/interfaces'
import type { PrintedTable } from './categoryTable'

const pageHeight = 757
const mostRowsTogether = 40
/** A page may end early for the next category's sake, but not when so much of it would stay white. */
const mostWhite = 0.6

/**
 * A category is checked off as one block, so it stays on one page where it can. A longer one breaks between
 * its rows, and so does one that would leave the page before it nearly empty.
 */
export function keepCategoriesTogether(tables: readonly PrintedTable[], usedHeight: number): Content[] {
  let used = usedHeight % pageHeight
  return tables.map(({ table, rowCount, height }, index): Content => {
    const rest = pageHeight - used
    const fits = height <= rest
    // Heights are estimates: what only just fits may turn out not to.
    const surelyFits = height * 1.1 <= rest
    const unbreakable =
      rowCount <= mostRowsTogether && height <= pageHeight && (surelyFits || rest <= pageHeight * mostWhite)
    used = fits ? used + height : unbreakable ? height : (used + height) % pageHeight
    // A margin that no longer fits begins another page, and after the last table that page stays empty.
    return index === tables.length - 1
      ? { ...table, unbreakable, margin: [0, 2, 0, 0] }
      : { ...table, unbreakable }
  })
}
