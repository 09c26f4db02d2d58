import { useRef } from 'react'
import { type ColumnMapping, type CsvTable, type DateOrder, doubtfulDay, readDay } from '@/data/banking'
import { useTranslation } from '@/i18n'
import { FormDialog, Select } from '@/shared/components'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { FileTable } from './FileTable'

interface ColumnsStepProps {
  table: CsvTable
  /** What was said of this bank before, when nobody asked for the order of its dates. */
  known?: ColumnMapping | undefined
  onDone: (mapping: ColumnMapping) => void
  onClose: () => void
}

const shownRows = 5

const none: Required<
  Omit<
    ColumnMapping,
    'payer' | 'otherName' | 'otherPurpose' | 'providerTxId' | 'fee' | 'state' | 'accountIban' | 'dateOrder'
  >
> & { dateOrder: DateOrder | '' } = {
  bookingDate: '',
  counterparty: '',
  amount: '',
  debitColumn: '',
  creditColumn: '',
  purpose: '',
  counterpartyIban: '',
  currency: '',
  valueDate: '',
  endToEndId: '',
  dateOrder: '',
}

/** Asks which column holds what, for banks that nobody here knows. The answer is remembered for the next file. */
export function ColumnsStep({ table, known, onDone, onClose }: ColumnsStepProps) {
  const { t, locale } = useTranslation()
  // The form closes once it is saved, but then the next step takes its place.
  const isDone = useRef(false)
  const form = useDraft(
    { ...none, ...known },
    {
      name: null,
      check: ({ bookingDate, counterparty, amount, debitColumn, creditColumn, dateOrder }) => ({
        dateOrder:
          !dateOrder &&
          doubtfulDay(table, { bookingDate }) &&
          t('banking.columns.needsOrder', 'Choose which day is meant.'),
        bookingDate: !bookingDate && t('banking.columns.needsColumn', 'Choose a column.'),
        counterparty: !counterparty && t('banking.columns.needsColumn', 'Choose a column.'),
        amount:
          !amount &&
          !debitColumn &&
          !creditColumn &&
          t('banking.columns.needsAmount', 'Choose a column, or two for debit and credit.'),
      }),
      save: (_, values) => {
        isDone.current = true
        onDone(Object.fromEntries(Object.entries(values).filter(([, column]) => column)))
      },
    },
  )
  const options = [
    { value: '', label: t('banking.columns.none', 'None') },
    ...table.columns.filter(Boolean).map((column) => ({ value: column, label: column })),
  ]
  const day = doubtfulDay(table, { bookingDate: form.values.bookingDate })
  const names: Readonly<Record<Exclude<keyof typeof none, 'dateOrder'>, string>> = {
    bookingDate: t('banking.columns.date', 'Booking date'),
    counterparty: t('banking.field.name', 'Name'),
    amount: t('banking.columns.amount', 'Amount'),
    purpose: t('banking.field.purpose', 'Purpose'),
    debitColumn: t('banking.columns.debit', 'Debit (Soll)'),
    creditColumn: t('banking.columns.credit', 'Credit (Haben)'),
    counterpartyIban: 'IBAN',
    currency: t('banking.columns.currency', 'Currency'),
    valueDate: t('banking.columns.valueDate', 'Value date'),
    endToEndId: t('banking.columns.reference', 'End-to-end reference'),
  }
  return (
    <FormDialog
      form={{ ...form, isChanged: false }}
      title={t('banking.columns.title', 'What do the columns hold?')}
      action={t('banking.columns.next', 'Next')}
      onClose={() => isDone.current || onClose()}
    >
      <FileTable columns={table.columns} rows={table.rows.slice(0, shownRows).map(({ cells }) => cells)} />
      <FieldGrid>
        {Object.entries(names).map(([target, label]) => (
          <Select
            key={target}
            label={label}
            options={options}
            {...form.field(target as keyof typeof names)}
          />
        ))}
        {day && (
          <Select
            label={t('banking.columns.order', 'Which day is {day}?', { day })}
            options={(['day', 'month'] as const).map((order) => ({
              value: order,
              label: formatPeriodInWords(readDay(day, order) ?? '', readDay(day, order) ?? '', locale),
            }))}
            {...form.field('dateOrder')}
          />
        )}
      </FieldGrid>
    </FormDialog>
  )
}
