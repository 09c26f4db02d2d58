import { dayNumber } from '@common/wallTime'
import { beginBooks } from '@/core/ledger'
import {
  correctedSums,
  deriveEroeffnungsbilanz,
  fiscalYearOf,
  longestSpread,
  type OpeningSums,
  openingInputsOf,
  openingSumsOf,
  transitionGain,
} from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { FormDialog, Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { Facts } from '@/shared/components/Facts'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { formatSum } from '@/shared/utils/readAmount'
import { useFoundOpening } from './useFoundOpening'
import type { Ledger } from './useLedger'

interface OpeningDialogProps {
  ledger: Pick<Ledger, 'money' | 'companyId' | 'today' | 'beginning' | 'hasShares'>
  onClose: () => void
}

const longestYear = 366

/** Begins double-entry books: asks what the company had on its first day. */
export function OpeningDialog({ ledger, onClose }: OpeningDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const { companyId, today, beginning, hasShares } = ledger
  const amount = (value: number) => `${formatSum(value, locale)} €`
  // What nobody has corrected is what the records say.
  const corrected = beginning?.said
    ? correctedSums(beginning.said, beginning.year.transition?.found)
    : openingSumsOf({})
  const form = useDraft(
    {
      start: beginning?.year.start ?? `${today.slice(0, 4)}-01-01`,
      end: beginning?.year.end ?? `${today.slice(0, 4)}-12-31`,
      ...corrected,
      stammkapital: beginning?.shares ?? null,
      yearsOfGain: String(beginning?.year.transition?.years ?? 1),
    },
    {
      name: 'ledgerOpening',
      check: ({ start, end, stammkapital }) => ({
        stammkapital:
          hasShares &&
          !((stammkapital ?? 0) > 0) &&
          t('ledger.opening.needsShares', 'The articles of the company name it.'),
        start: !start && t('ledger.opening.needsStart', 'Choose the first day.'),
        end:
          !(end > start && dayNumber(end) - dayNumber(start) < longestYear) &&
          t('ledger.opening.wrongEnd', 'A fiscal year lasts twelve months at most.'),
      }),
      save: () => {
        beginBooks(fiscalYear, inputs, companyId, {
          years: Number(values.yearsOfGain),
          found,
          begunAs: beginning?.year,
        })
        showToast({ type: 'success', message: t('ledger.opening.done', 'The books have begun') })
      },
    },
  )
  const { field, values } = form
  const isMoved = values.start !== beginning?.year.start || values.end !== beginning.year.end
  const fiscalYear = beginning && !isMoved ? beginning.year : fiscalYearOf(companyId, values)
  const isFixed = !!beginning && !beginning.mayMove
  const found = useFoundOpening(ledger, values.start)
  const inputs = {
    ...openingInputsOf(found, values, beginning?.said),
    ...(hasShares && { stammkapital: values.stammkapital ?? 0 }),
  }
  const opened = deriveEroeffnungsbilanz(inputs, { companyId, fiscalYear })
  const gain = transitionGain(inputs)
  /** Where somebody has another answer than the records, theirs stands below it. */
  const sumField = (sum: keyof OpeningSums, text?: string) => {
    const value = values[sum] ?? found[sum] ?? beginning?.said?.[sum]
    const known = found[sum] ?? value
    const hint =
      known === value
        ? text
        : t('ledger.opening.records', 'By your records: {amount}', { amount: amount(known ?? 0) })
    return { ...field(sum), suffix: '€', value, hint }
  }
  return (
    <FormDialog
      form={form}
      title={
        beginning
          ? t('ledger.settings.opening', 'Opening balance')
          : t('ledger.opening.title', 'Begin double-entry books')
      }
      description={t(
        'ledger.opening.text',
        'The opening balance says what the company has and owes on its first day with a Bilanz.',
      )}
      action={beginning ? undefined : t('ledger.opening.save', 'Begin')}
      onClose={onClose}
    >
      <FieldGrid>
        <DayField
          label={t('ledger.opening.start', 'First day of the books')}
          {...field('start')}
          disabled={isFixed}
        />
        <DayField
          label={t('ledger.opening.end', 'Last day of that year')}
          {...field('end')}
          disabled={isFixed}
        />
        <AmountField label={t('ledger.opening.bank', 'In the bank')} {...sumField('bank')} />
        <AmountField label={t('ledger.opening.cash', 'In the till')} {...sumField('kasse')} />
        <AmountField label={t('ledger.opening.receivables', 'Customers owe')} {...sumField('forderungen')} />
        <AmountField
          label={t('ledger.opening.payables', 'Owed to suppliers')}
          {...sumField('verbindlichkeiten')}
        />
        <AmountField
          label={t('ledger.opening.vat', 'VAT owed to the tax office')}
          {...sumField(
            'umsatzsteuer',
            t(
              'ledger.opening.vatHint',
              'With that of unpaid invoices, less what you have paid. Below 0 the office owes you.',
            ),
          )}
        />
        {hasShares && (
          <AmountField
            label={t('ledger.opening.shares', 'Share capital (Stammkapital)')}
            suffix="€"
            {...field('stammkapital')}
          />
        )}
        {gain > 0 && (
          <Select
            label={t('ledger.opening.spread', 'Tax the gain of the change')}
            options={[1, 2, longestSpread].map((years) => ({
              value: String(years),
              label: tPlural('ledger.opening.years', years, {
                one: 'all in the first year',
                other: 'over {count} years',
              }),
            }))}
            {...field('yearsOfGain')}
          />
        )}
      </FieldGrid>
      <Facts>
        {inputs.anlagevermoegen.map(({ accountNumber, name, amount: value }) => (
          <li key={accountNumber}>
            <span>
              {accountNumber} {name}
            </span>
            <span>{amount(value)}</span>
          </li>
        ))}
        <li>
          <span>{t('ledger.opening.capital', 'Own capital')}</span>
          <b>{amount(opened.eigenkapital)}</b>
        </li>
        {!hasShares && (
          <li>
            <span>
              {gain < 0
                ? t('ledger.opening.loss', 'Loss of the change, counts at once')
                : t('ledger.opening.gain', 'Gain of the change')}
            </span>
            <span>{amount(gain)}</span>
          </li>
        )}
      </Facts>
    </FormDialog>
  )
}
