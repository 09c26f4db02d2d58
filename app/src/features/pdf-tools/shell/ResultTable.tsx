/*
 * Draws rows of plain strings as a table, translating the property names among them and leaving
 * the other cells as they came. Tools can therefore hand over untranslated words and needn't know
 * the language.
 */
import { useTranslation } from '@/i18n'
import './ResultTable.css'

/** What tools call things in their tables. */
function useTableWords(): Readonly<Record<string, string>> {
  const { t } = useTranslation()
  // Keys must equal the cells exactly, case included; a word without an entry is shown
  // untranslated.
  return {
    Title: t('pdfTools.properties.Title', 'Title'),
    Author: t('pdfTools.properties.Author', 'Author'),
    Subject: t('pdfTools.properties.Subject', 'Subject'),
    Keywords: t('pdfTools.properties.Keywords', 'Keywords'),
    Creator: t('pdfTools.properties.Creator', 'Made with'),
    Producer: t('pdfTools.properties.Producer', 'PDF written by'),
    CreationDate: t('pdfTools.properties.CreationDate', 'Made on'),
    ModDate: t('pdfTools.properties.ModDate', 'Changed on'),
    Pages: t('pdfTools.pages', 'Pages'),
    Page: t('pdfTools.page', 'Page'),
    Size: t('pdfTools.properties.Size', 'Size'),
    Format: t('pdfTools.properties.Format', 'Format'),
    Uncropped: t('pdfTools.properties.Uncropped', 'Uncropped'),
    Turned: t('pdfTools.properties.Turned', 'Turned'),
  }
}

export function ResultTable({ rows }: { rows: readonly (readonly string[])[] }) {
  // In a later row `['Title', 'Title']` the first cell is translated and the second stays, since
  // it is the document's own text. `Object.hasOwn` keeps a cell such as `constructor` from finding
  // an inherited member.
  const words = useTableWords()
  /** Only the first line and the first column are the tool's own words. */
  const cellText = (cell: string, row: number, column: number) =>
    (row === 0 || column === 0) && Object.hasOwn(words, cell) ? words[cell] : cell
  return (
    <div className="result-table">
      <table>
        <tbody>
          {rows.map((cells, row) => (
            <tr key={cells.join(' ')}>
              {cells.map((cell, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: cells never move
                <td key={column}>{cellText(cell, row, column)}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
