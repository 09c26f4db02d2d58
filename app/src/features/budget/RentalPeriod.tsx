/*
 * Sets the first and last day for which rented gear is paid, and words that period for the button
 * or menu item that opens the dialog. Each choice is written to the project at once, so the dialog
 * has no draft and its button merely closes it. From the planned prep, shooting and return days it
 * derives a proposal that can be taken over with one press.
 */
import { updateProject } from '@/core/projects'
import { countProjectRentalDays } from '@/data/analytics'
import { periodsOf } from '@/data/calendar'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatDateSpan } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { FieldPair } from './FieldPair'

/** The proposed period: from the first prep to the last return, or as much of that as is planned. */
function proposedPeriod(project: Project): { start: string; end: string } | null {
  // Puts the starts and ends of all periods in one list, drops empty ones and sorts them as text,
  // which is the order of time for dates like 2026-05-03. Prep from May 1 to 2 and shooting from
  // May 4 to 6, with no return planned, give May 1 to 6. A single date is both start and end; with
  // none the answer is null.
  const days = (['prep', 'shooting', 'return'] as const)
    .flatMap((type) => periodsOf(project, type))
    .flatMap(({ start, end }) => [start, end])
    .filter(Boolean)
    .sort()
  const start = days[0]
  const end = days.at(-1)
  return start && end ? { start, end } : null
}

/** Says when rented gear is paid for, on the button or in the menu that opens the dialog. */
export const rentalPeriodText = (
  t: Translate,
  { rental_start_date: start, rental_end_date: end }: Project,
): string =>
  start && end
    ? t('billing.period.shown', 'Rental period {dates}', { dates: formatDateSpan(start, end) })
    : t('billing.period.add', 'Set rental period')

interface RentalPeriodProps {
  project: Project
  isOpen: boolean
  onClose: () => void
}

/** Asks for the days on which rented gear is paid for. */
export function RentalPeriod({ project, isOpen, onClose }: RentalPeriodProps) {
  const { t, tPlural } = useTranslation()
  const { rental_start_date: start = '', rental_end_date: end = '' } = project
  const proposed = proposedPeriod(project)
  // The history key is made of the changed fields, so the first day, the last day and a proposal
  // that sets both each have their own.
  const set = (fields: Pick<Partial<Project>, 'rental_start_date' | 'rental_end_date'>) =>
    updateProject(project.id, (current) => ({ ...current, ...fields }), {
      actionDescription: t('billing.period.set', 'Change rental period'),
      historyKey: `rental:${Object.keys(fields).join()}`,
    })
  // Needs both dates; the same day twice is a valid period of one day. A reversed period shows an
  // error at the last day and hides the count of days.
  const isReversed = Boolean(start && end && end < start)
  return (
    <Dialog
      isOpen={isOpen}
      onClose={onClose}
      savesAtOnce
      title={t('billing.period.title', 'Rental period')}
      description={t(
        'billing.period.text',
        'The days for which rental houses are paid, first and last included.',
      )}
      summary={
        start && end && !isReversed
          ? tPlural('billing.from.days', countProjectRentalDays(project), {
              one: '{count} day',
              other: '{count} days',
            })
          : ''
      }
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('common.done', 'Done')}
        </Button>
      }
    >
      <FieldPair>
        <DayField
          label={t('billing.period.first', 'First day')}
          value={start}
          onChange={(day) => set({ rental_start_date: day })}
        />
        <DayField
          label={t('billing.period.last', 'Last day')}
          value={end}
          error={isReversed && t('billing.period.reversed', 'The last day is before the first.')}
          onChange={(day) => set({ rental_end_date: day })}
        />
      </FieldPair>
      {proposed && (proposed.start !== start || proposed.end !== end) && (
        <Button
          data-edits
          onClick={() => set({ rental_start_date: proposed.start, rental_end_date: proposed.end })}
        >
          {t('billing.period.propose', 'Prep to return: {dates}', {
            dates: formatDateSpan(proposed.start, proposed.end),
          })}
        </Button>
      )}
    </Dialog>
  )
}
