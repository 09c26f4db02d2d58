import type { Content } from 'pdfmake/interfaces'
import { type PrintedTable, withTightRows } from './categoryTable'

const pageHeight = 757
const mostRowsTogether = 40
/** A page may end early for the next category's sake, but not when so much of it would stay white. */
const mostWhite = 0.6
/** A last page with less than this is not worth its paper. */
const leastOnPage = 0.15

/** Which tables stay whole, and where the list ends. Heights are estimates. */
function flow(tables: readonly PrintedTable[], usedHeight: number) {
  let position = usedHeight
  const unbreakable = tables.map(({ rowCount, height }) => {
    const rest = pageHeight - (position % pageHeight)
    // What only just fits may turn out not to.
    const surelyFits = height * 1.1 <= rest
    const isWhole =
      rowCount <= mostRowsTogether && height <= pageHeight && (surelyFits || rest <= pageHeight * mostWhite)
    position += isWhole && height > rest ? rest + height : height
    return isWhole
  })
  return { unbreakable, pages: Math.ceil(position / pageHeight), lastPage: position % pageHeight }
}

/**
 * A category is checked off as one block, so it stays on one page where it can. A longer one breaks between
 * its rows, and so does one that would leave the page before it nearly empty. Rows move together before a
 * single lamp would fill the last page.
 */
export function keepCategoriesTogether(tables: readonly PrintedTable[], usedHeight: number): Content[] {
  const usual = flow(tables, usedHeight)
  const tight = tables.map(withTightRows)
  const isTight = usual.lastPage < pageHeight * leastOnPage && flow(tight, usedHeight).pages < usual.pages
  const { unbreakable } = isTight ? flow(tight, usedHeight) : usual
  return (isTight ? tight : tables).map(
    ({ table }, index): Content => ({
      ...table,
      unbreakable: unbreakable[index],
      // A margin that no longer fits begins another page, and after the last table that page stays empty.
      ...(index === tables.length - 1 && { margin: [0, 2, 0, 0] }),
    }),
  )
}
