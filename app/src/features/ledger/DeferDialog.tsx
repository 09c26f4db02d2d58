/*
 * Asks for the time that a payment covers and takes the share after the end of the fiscal year
 * over into the next one. The draft holds the two days; each render works out from them the sums
 * for both years as a preview, and saving hands the same period to deferToNextYear within an offer
 * to undo. If the next year is closed, the dialog gets a reason to disable its action.
 */
import { deferToNextYear } from '@/core/ledger'
import { offerUndo } from '@/core/records'
import { fiscalYearName, resultLegsOf, shareAfter, yearAfter } from '@/data/accounting/ledger'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'
import { FormDialog } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { Facts } from '@/shared/components/Facts'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatSum } from '@/shared/utils/readAmount'
import type { Ledger } from './useLedger'

interface DeferDialogProps {
  entry: JournalEntry
  ledger: Pick<Ledger, 'model' | 'fiscalYears' | 'companyId' | 'yearName'>
  onClose: () => void
}

/** Insurance that was paid in October for twelve months: what belongs to the next year leaves this one, and comes back there. */
export function DeferDialog({ entry, ledger, onClose }: DeferDialogProps) {
  const { t, locale } = useTranslation()
  const { model, fiscalYears, companyId, yearName } = ledger
  const { fiscalYear } = model
  const next = yearAfter(fiscalYear, fiscalYears, companyId)
  const nextName = fiscalYearName(next)
  const form = useDraft(
    { from: entry.date, to: '' },
    {
      name: null,
      // False means that a field is in order. The period has to straddle the end of the year: from
      // on or before it, to after it. An empty from needs a test of its own, as an empty string
      // would pass "<=", while an empty to fails ">" by itself.
      check: ({ from, to }) => ({
        from: !(from && from <= fiscalYear.end) && t('ledger.defer.needsStart', 'It begins in this year.'),
        to:
          !(to > fiscalYear.end) && t('ledger.defer.needsEnd', 'Choose a day in {year}.', { year: nextName }),
      }),
      save: (_, period) =>
        offerUndo(
          t('ledger.defer.done', 'The share of {year} is taken out', { year: nextName }),
          deferToNextYear(entry, period, model, companyId),
        ),
    },
  )
  const { field, values } = form
  // A share of 1 gives the whole sum of the entry. The preview shows this year as the whole less
  // what is moved, so both rows add up: of 1200 with 900 moved, 300 stay.
  const sumOf = (share: number) => resultLegsOf(entry, share).reduce((sum, { amount }) => sum + amount, 0)
  const moved = sumOf(shareAfter(values, fiscalYear.end))
  return (
    <FormDialog
      form={form}
      title={t('ledger.defer.title', 'What belongs to {year}', { year: nextName })}
      description={t('ledger.defer.text', 'For which time was “{text}” paid?', { text: entry.description })}
      action={t('ledger.defer.action', 'Take out')}
      disabledReason={
        next.closedAt ? t('ledger.lock.locked', '{year} is locked already.', { year: nextName }) : undefined
      }
      onClose={onClose}
    >
      <FieldGrid>
        <DayField label={t('ledger.defer.from', 'From')} {...field('from')} />
        <DayField label={t('ledger.defer.to', 'To')} {...field('to')} />
      </FieldGrid>
      {moved > 0 && (
        <Facts>
          {[
            [yearName, sumOf(1) - moved],
            [nextName, moved],
          ].map(([name, amount]) => (
            <li key={name}>
              <span>{name}</span>
              <span>{formatSum(Number(amount), locale)} €</span>
            </li>
          ))}
        </Facts>
      )}
    </FormDialog>
  )
}
