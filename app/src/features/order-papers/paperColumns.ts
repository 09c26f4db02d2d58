import type { Translate } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { formatDate } from '@/shared/utils/dates'

interface Dated {
  lineItems?: readonly { description?: string }[]
  createdAt?: string
}

/** What tells several papers for one customer apart: their first line, and their day. */
export const paperColumns = <Paper extends Dated>(
  t: Translate,
  dayOf: (paper: Paper) => string | null | undefined,
): readonly [ListColumn<Paper>, ListColumn<Paper>] => [
  {
    id: 'subject',
    from: 780,
    cell: ({ lineItems }) => lineItems?.[0]?.description?.split('\n')[0] ?? '',
  },
  {
    id: 'day',
    label: t('orderPapers.day', 'Date'),
    width: 96,
    from: 560,
    cell: (paper) => formatDate(dayOf(paper) || paper.createdAt),
  },
]
