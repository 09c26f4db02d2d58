import type { Content } from 'pdfmake/interfaces'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

interface Part {
  name: string
  quantity: number
}

/** What goes out with a line, below its name. Two monitors with a hood have two: each unit has its own parts. */
export const partsOfLine = (
  parts: readonly Part[],
  units: number | 'blanket',
  { t, locale, colors }: Pick<Paper, 't' | 'locale' | 'colors'>,
): Content[] =>
  parts.map(({ name, quantity }) => {
    const part = `${formatQuantity(quantity, locale)}× ${name}`
    const text =
      typeof units === 'number' && units > 1 ? t('subrentals.paper.each', '{part} each', { part }) : part
    return { text: pdfRuns(text), fontSize: 8, color: colors.muted }
  })
