/*
 * Adds a cash entry to a till or edits an existing one, depending on whether an entry is passed
 * in. The draft starts from that entry or from defaults, its check refuses days that are empty,
 * still to come or closed, and its save tidies the values before it hands them to the core. The
 * tax status of the register's company and the chosen day decide together whether VAT is asked for
 * at all. That question comes up for the first rate, for the field and again on saving, because
 * the day can change in between.
 */
import { addCashEntry, closingOfTill, editCashEntry } from '@/core/cashbook'
import { useIssuer } from '@/core/companies'
import { isDayClosed } from '@/data/cashbook'
import { isSmallOn, usualVatRateOf, vatChoicesOf } from '@/data/companies'
import { type CashBookEntry, type CashEntryType, cashEntryTypes } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, Notice, Segmented, Select, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { ExpenseCategoryField } from '@/shared/components/ExpenseCategoryField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import { formatPercent } from '@/shared/utils/quantity'
import { cashTypeName, useKassenbuchToastMessages } from './cashWords'

interface EntryDialogProps {
  register: CashRegister
  /** The entry to edit; without one the dialog adds a new one. */
  entry?: CashBookEntry | undefined
  /**
   * Prefills the text of a new entry. When editing, the entry's own text wins.
   */
  description?: string
  /**
   * Called with the id of a new entry once it is added, and not after an edit.
   */
  onCreated: (id: string) => void
  onClose: () => void
}

/** Cash that moved without an invoice or a receipt of its own in the books. */
export function EntryDialog({ register, entry, description = '', onCreated, onClose }: EntryDialogProps) {
  const { t } = useTranslation()
  const today = useToday()
  // A register without a company has null here, which is turned into undefined before the lookup.
  const { vatStatus } = useIssuer({ companyId: register.companyId ?? undefined })
  const { onError, onSuccess } = useKassenbuchToastMessages(showToast, t)
  // Feeds both the check of the day and the notice that names the last closed day.
  const closing = closingOfTill(register.id)
  // Asked by day, since the status may differ from one day to another. While the day field is
  // empty, today stands in.
  const isSmallBusiness = (day: string) => isSmallOn(vatStatus, day || today)
  // An open entry may stay on its day, whatever was locked after it.
  const isClosed = (day: string) => day !== entry?.entryDate && isDayClosed(day, closing, nowIso())
  // The defaults use ??, so values of an entry that are 0 or empty text are kept: a stored rate of
  // 0 stays 0 and is not replaced by the usual rate of the country. Only a missing rate is filled
  // in, with 0 for a small business on that day and the usual rate otherwise.
  const form = useDraft(
    {
      id: entry?.id ?? 'new',
      type: entry?.type ?? ('expense' as CashEntryType),
      direction: entry?.direction ?? 'in',
      amountGross: entry?.amountGross ?? (null as number | null),
      entryDate: entry?.entryDate ?? today,
      description: entry?.description ?? description,
      counterparty: entry?.counterparty ?? '',
      vatRate:
        entry?.vatRate ??
        (isSmallBusiness(entry?.entryDate ?? today) ? 0 : usualVatRateOf(vatStatus.country)),
      categoryId: entry?.categoryId ?? null,
      userNotes: entry?.userNotes ?? '',
    },
    {
      name: 'cashEntry',
      // Each field gets a message or false. An amount that is null counts as 0 and fails, as does
      // a negative one. For the day the first message that applies wins: empty, then future, then
      // closed. Days are compared as text, which works because year, month and day stand in that
      // order with fixed widths: "2025-03-10" > "2025-03-09". A description of blanks alone counts
      // as empty.
      check: (values) => ({
        amountGross: !(Number(values.amountGross) > 0) && t('kassenbuch.needs.amount', 'Write the amount.'),
        entryDate:
          (!values.entryDate && t('kassenbuch.needs.day', 'Choose the day.')) ||
          (values.entryDate > today && t('kassenbuch.needs.past', 'This day is still to come.')) ||
          (isClosed(values.entryDate) && t('kassenbuch.needs.open', 'The book is closed on this day.')),
        description: !values.description.trim() && t('kassenbuch.needs.text', 'Write what it was for.'),
      }),
      // The draft's id is dropped: for a new entry it is just "new", and for an existing one
      // entry.id is used. The amount falls back to 0 to get rid of null in the type, as check
      // already refuses null. Name and notes that hold only blanks become null.
      save: (_, { id: __, amountGross, ...values }) => {
        const fields = {
          ...values,
          // The day may have been chosen after the rate.
          vatRate: isSmallBusiness(values.entryDate) ? 0 : values.vatRate,
          amountGross: amountGross ?? 0,
          description: values.description.trim(),
          counterparty: values.counterparty.trim() || null,
          userNotes: values.userNotes.trim() || null,
        }
        try {
          // Both calls stay inside the try, so an error from either ends in a toast and a false
          // result. If adding returns no entry, onCreated gets an empty id.
          if (entry) editCashEntry(entry.id, fields)
          else onCreated(addCashEntry(register.id, fields)?.id ?? '')
        } catch (error) {
          onError(error)
          return false
        }
        // Reached only when nothing was thrown, as the catch returns before it.
        onSuccess(entry ? 'edited' : 'added')
      },
    },
  )
  const { field, values } = form
  // Decides only whether the VAT field is shown. For deposits, withdrawals and transfers it is
  // hidden, while the rate in the draft is left as it was.
  const isTaxed = values.type === 'income' || values.type === 'expense'
  const rates = vatChoicesOf(vatStatus.country, values.vatRate)
  // While the chosen day is closed, a notice names the last closed day and offers to move the
  // entry to today, which changes the date and leaves the other fields alone. An entry being
  // edited does not see it on its own day, because isClosed lets that day pass. The direction is
  // asked for transfers only, the category for expenses only.
  return (
    <FormDialog
      form={{ ...form, hasFailed: false }}
      title={
        entry ? t('kassenbuch.form.edit', 'Edit cash entry') : t('kassenbuch.form.title', 'Add cash entry')
      }
      action={entry ? undefined : t('kassenbuch.form.add', 'Add')}
      onClose={onClose}
    >
      <FieldGrid>
        <AmountField
          label={t('kassenbuch.field.amount', 'Amount')}
          suffix="€"
          autoFocus={!entry}
          {...field('amountGross')}
        />
        <DayField label={t('kassenbuch.field.date', 'Date')} {...field('entryDate')} />
        {isClosed(values.entryDate) && (
          <Notice
            className="whole"
            tone="warning"
            actions={
              <Button size="sm" onClick={() => form.set({ entryDate: today })}>
                {t('kassenbuch.form.today', 'Enter it today')}
              </Button>
            }
          >
            {t(
              'kassenbuch.form.closed',
              'The cash book is closed up to {day}. What was forgotten until then is entered today.',
              { day: formatDate(closing?.day ?? '') },
            )}
          </Notice>
        )}
        <Select
          className="whole"
          label={t('kassenbuch.field.type', 'Kind')}
          options={cashEntryTypes.map((type) => ({ value: type, label: cashTypeName(t, type) }))}
          {...field('type')}
        />
        {values.type === 'transfer' && (
          <Segmented
            className="whole"
            label={t('kassenbuch.field.direction', 'Direction')}
            segments={[
              { value: 'in', label: t('kassenbuch.form.fromBank', 'From bank to till') },
              { value: 'out', label: t('kassenbuch.form.toBank', 'From till to bank') },
            ]}
            {...field('direction')}
          />
        )}
        <TextField
          className="whole"
          label={t('kassenbuch.field.description', 'What for')}
          {...field('description')}
        />
        <TextField
          className="whole"
          label={t('kassenbuch.field.counterparty', 'Name')}
          {...field('counterparty')}
        />
        {isTaxed && !isSmallBusiness(values.entryDate) && (
          <Select
            label={t('kassenbuch.field.vat', 'VAT')}
            options={rates.map((rate) => ({ value: rate, label: formatPercent(Number(rate)) }))}
            {...field('vatRate')}
          />
        )}
        {values.type === 'expense' && <ExpenseCategoryField {...field('categoryId')} />}
        <TextArea
          className="whole"
          label={t('kassenbuch.field.notes', 'Own note, never exported')}
          {...field('userNotes')}
        />
      </FieldGrid>
    </FormDialog>
  )
}
