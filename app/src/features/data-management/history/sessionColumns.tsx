/*
 * Describes the columns in which the history lists its sessions, each with a cell that draws one
 * entry. The set is memoized and rebuilt only when `t` or `locale` changes. Entries arrive with
 * their cards, bytes and standing worked out, so the cells only format them.
 */
import { useMemo } from 'react'
import { formatGigabytes } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { formatWeekday } from '@/shared/utils/dates'
import { StandingMark, standingWord } from '../cards/StandingMark'
import type { HistoryEntry } from './useSessionHistory'

/** The cards in one line: "A031, A032, B022". */
const labelsOf = ({ cards }: HistoryEntry) => cards.map(({ card }) => card.cardLabel).join(', ')

export function useSessionColumns(): readonly ListColumn<HistoryEntry>[] {
  const { t, locale } = useTranslation()
  return useMemo(
    () => [
      {
        id: 'day',
        label: t('dataManagement.step.day', 'Day'),
        onPhone: 'name',
        width: 230,
        // An entry without a shooting day has no number to show and is called a session; the
        // weekday comes from the entry's date either way.
        cell: ({ day, date }) => (
          <span className="clip">
            <b>
              {day
                ? t('dataManagement.dayNumber', 'Day {number}', { number: day.shootDayNumber })
                : t('dataManagement.history.session', 'Session')}
            </b>{' '}
            <span className="muted">{formatWeekday(date, locale)}</span>
          </span>
        ),
      },
      {
        id: 'cards',
        label: t('dataManagement.day.cards', 'Cards'),
        onPhone: 'detail',
        // Without cards the joined labels are empty, and a dash stands for them.
        cell: (entry) => <span className="clip">{labelsOf(entry) || '–'}</span>,
      },
      {
        id: 'drives',
        label: t('dataManagement.step.drives', 'Drives'),
        from: 780,
        width: 190,
        cell: ({ session }) => (
          <span className="clip">{session.drives.map(({ label }) => label).join(', ')}</span>
        ),
      },
      {
        id: 'size',
        label: t('dataManagement.overview.size', 'Size'),
        from: 560,
        width: 90,
        isNumber: true,
        // Bytes are divided by 1e9 into decimal gigabytes, so 5e11 becomes 500; a session without
        // bytes leaves the cell empty instead of showing a zero.
        cell: ({ bytes }) => (bytes ? formatGigabytes(bytes / 1e9) : ''),
      },
      {
        id: 'state',
        onPhone: 'end',
        width: 150,
        // The mark is decorative because the word beside it says the same.
        cell: ({ standing }) => (
          <span className="line">
            <StandingMark state={standing} decorative />
            <span className="clip">{standingWord(t, standing)}</span>
          </span>
        ),
      },
    ],
    [t, locale],
  )
}
