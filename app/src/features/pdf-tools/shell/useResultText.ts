/*
 * Puts the outcome of a successful run into one line: facts joined by commas, then sentences about
 * what was lost or not found. Both lists are built with false, zero or undefined in the places
 * that don't apply, and filtered afterwards.
 */
import type { ProcessorOutput } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { formatFileSize } from '@/shared/utils/fileSize'
import { useLossText } from '../converters/useLossText'

/** "13 pages, 2.3 MB", and what is missing. */
export function useResultText(): (output: Extract<ProcessorOutput, { success: true }>) => string {
  const { t, tPlural, locale } = useTranslation()
  const lossText = useLossText()
  return ({ result, metadata = {} }) => {
    const { pages, files, tables, originalSize, withoutOutline = [], unread = [], losses } = metadata
    // Rounded down: 1000 bytes that became 655 are "34% smaller". Without an original size, or
    // with a gain below one percent, the value is falsy and the fact drops out.
    const saved = originalSize && Math.floor((1 - result.size / originalSize) * 100)
    const facts = [
      pages && tPlural('pdfTools.pageCount', pages, { one: '{count} page', other: '{count} pages' }),
      files && tPlural('pdfTools.fileCount', files, { one: '{count} file', other: '{count} files' }),
      tables && tPlural('pdfTools.tableCount', tables, { one: '{count} table', other: '{count} tables' }),
      formatFileSize(result.size, locale),
      saved && t('pdfTools.smaller', '{percent}% smaller', { percent: saved }),
    ]
      .filter(Boolean)
      .join(', ')
    // Zero tables vanish from the facts and are told here instead; undefined means that tables
    // were no matter, and says nothing.
    const lost = [
      withoutOutline.length > 0 &&
        t('pdfTools.withoutOutline', 'The bookmarks of {names} could not be read.', {
          names: withoutOutline.join(', '),
        }),
      unread.length > 0 && t('pdfTools.unread', '{names} could not be read.', { names: unread.join(', ') }),
      losses && lossText(losses),
      tables === 0 && t('pdfTools.noTables', 'There are no tables in this file.'),
    ].filter(Boolean)
    return lost.length ? `${facts}. ${lost.join(' ')}` : facts
  }
}
