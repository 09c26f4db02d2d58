/*
 * Edits a recurring expense or sets up a new one, which can begin with the values of an existing
 * expense. The first values are put together from the business, the template and the schedule,
 * then live in a draft that is checked by validateRecurringExpenseInput. Currency and VAT are
 * tied: a change of currency can bring another usual rate. A contract file is prepared under the
 * schedule's id as soon as it is chosen, and saving stores the whole values under the same id.
 */
import { useMemo, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { prepareScheduleAttachment, saveExpenseSchedule } from '@/core/expenses'
import {
  onlyRateOf,
  type RecurringExpenseInput,
  usualTaxRate,
  validateRecurringExpenseInput,
} from '@/data/billing'
import { usualVatRateOf, vatChoicesOf } from '@/data/companies'
import type { Expense } from '@/data/records/expenses'
import type { RecurringExpenseSchedule } from '@/data/records/recurringExpenses'
import { useTranslation } from '@/i18n'
import { FileUploader, FormDialog, Select, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { ExpenseCategoryField } from '@/shared/components/ExpenseCategoryField'
import { NumberField } from '@/shared/components/NumberField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import { CurrencyField } from '../CurrencyField'
import { useFailureText } from '../capture/useFailureText'
import { Fields } from '../Fields'
import { ProjectField } from '../ProjectField'

/** What a schedule begins with that somebody makes of an expense. */
export const scheduleOfExpense = (expense: Expense): Partial<RecurringExpenseSchedule> => ({
  templateSeed: {
    amountOriginal: expense.amountOriginal,
    currencyOriginal: expense.currencyOriginal,
    fxRate: expense.fxRate,
    taxRate: onlyRateOf(expense),
    vendor: expense.vendor,
    description: expense.description,
    categoryId: expense.categoryId,
    linkedProjectId: expense.linkedProjectId ?? undefined,
  },
  startDate: expense.occurredAt,
})

/** The VAT of what somebody pays in a currency; receipts in a foreign one have none to get back. */
const usualRateIn = (currencyOriginal: string | undefined, country: string): number =>
  usualTaxRate({ currencyOriginal }, undefined, country) ?? usualVatRateOf(country)

/**
 * Besides a stored schedule, this also takes the partial one that scheduleOfExpense makes, which
 * has a template and a first day but no id.
 */
interface RecurringExpenseFormProps {
  /** A schedule without an id is a new one. */
  schedule: Partial<RecurringExpenseSchedule>
  onClose: () => void
}

export function RecurringExpenseForm({ schedule, onClose }: RecurringExpenseFormProps) {
  const { t } = useTranslation()
  const failureText = useFailureText()
  // Fixed at the first render, because a file can be prepared under this id before a new schedule
  // is saved, and both have to use the same one. A later change of the schedule prop doesn't
  // change it, so another schedule needs a form that is mounted anew.
  const [id] = useState(() => schedule.id ?? generateId())
  // Held from the first render, so a form that is open past midnight keeps its first day and the
  // starting values aren't built again.
  const [today] = useState(() => toIsoDay(new Date()))
  const { currency: currencyOriginal, countryCode } = useIssuer()
  // Later entries win. The business's currency, a monthly rhythm and today are defaults, the
  // template goes over them, and the schedule's own fields come last. Cadence and first day are
  // spread only when set, or an undefined one would wipe out the default. A VAT rate of 0 in the
  // template stays 0, since only null and undefined fall back to the usual rate. The memo keeps
  // the object the same until one of its sources changes.
  const begun = useMemo(
    (): RecurringExpenseInput => ({
      currencyOriginal,
      cadence: 'monthly',
      startDate: today,
      ...schedule.templateSeed,
      taxRate: schedule.templateSeed?.taxRate ?? usualRateIn(currencyOriginal, countryCode),
      ...(schedule.cadence && { cadence: schedule.cadence }),
      ...(schedule.startDate && { startDate: schedule.startDate }),
      intervalMonths: schedule.intervalMonths,
      endDate: schedule.endDate,
      maxOccurrences: schedule.maxOccurrences,
    }),
    [schedule, today, currencyOriginal, countryCode],
  )
  // The sentences for the codes that validateRecurringExpenseInput gives, looked up by code in
  // check, so each new code needs an entry here. The two codes for a missing first day and an
  // invalid last day share one sentence.
  const words = {
    amountRequired: t('expenses.recurring.needsAmount', 'Write the amount.'),
    currencyRequired: t('expenses.recurring.needsCurrency', 'Choose the currency.'),
    taxRateRequired: t('expenses.recurring.needsRate', 'Choose the VAT rate.'),
    categoryRequired: t('expenses.recurring.needsCategory', 'Choose the category.'),
    vendorRequired: t('expenses.recurring.needsVendor', 'Write the vendor.'),
    descriptionRequired: t('expenses.recurring.needsDescription', 'Write what it is for.'),
    cadenceInvalid: t('expenses.recurring.needsCadence', 'Choose how often.'),
    intervalInvalid: t('expenses.recurring.needsInterval', 'At least one month.'),
    startDateRequired: t('accounting.recurring.needsDay', 'Choose the day.'),
    endDateInvalid: t('accounting.recurring.needsDay', 'Choose the day.'),
    endBeforeStart: t('expenses.recurring.endsTooEarly', 'The end lies before the first day.'),
    maxInvalid: t('expenses.recurring.needsMax', 'At least one, or leave it empty.'),
  }
  // The name uses schedule.id and not the id above: that one is generated for a new schedule and
  // would give the draft another name at each opening. So new schedules share the name
  // "recurringExpense:new", and each stored one has its own.
  const form = useDraft(begun, {
    name: `recurringExpense:${schedule.id ?? 'new'}`,
    // Keeps the field names and swaps each code for its sentence: a field with vendorRequired gets
    // "Write the vendor." No errors give an empty object.
    check: (values) =>
      Object.fromEntries(
        Object.entries(validateRecurringExpenseInput(values).errors).map(([name, code]) => [
          name,
          words[code],
        ]),
      ),
    // New and stored schedules are saved the same way, with all values under the id; the separate
    // changes aren't needed.
    save: (_, whole) => saveExpenseSchedule(id, whole),
  })
  const { field, set, values } = form
  // Replaces the VAT rate only if the usual one differs between the two currencies. For an
  // Austrian business, going from EUR to USD turns 20% into 0%. Between two currencies with the
  // same usual rate, a rate that somebody chose by hand stays.
  const setCurrency = (code: string) => {
    const taxRate = usualRateIn(code, countryCode)
    // The values still hold the former currency here, so the comparison has to come before set.
    const isOtherTax = taxRate !== usualRateIn(values.currencyOriginal, countryCode)
    set({ currencyOriginal: code, ...(isOtherTax && { taxRate }) })
  }
  // Only a prepared attachment gets into the draft, and it replaces the one before. On a failure
  // the draft keeps what it had, and a toast names the file and the reason.
  const take = async (file: File) => {
    const answer = await prepareScheduleAttachment(file, id)
    if ('attachment' in answer) set({ attachment: answer.attachment })
    else showToast({ type: 'error', message: failureText(file.name, answer.failure) })
  }
  // The exchange rate is asked for only when the currency isn't EUR, and the months between only
  // for the custom cadence. Choosing custom starts with 2 months, and any other cadence clears
  // them, so no old interval is saved along: 5 months, then monthly, then custom again gives 2.
  // Emptied amounts, rates and months are stored as undefined instead of null. Of several files
  // dropped at once only the first is taken.
  return (
    <FormDialog
      form={form}
      width={640}
      title={
        schedule.id
          ? t('expenses.recurring.edit', 'Edit recurring expense')
          : t('expenses.recurring.new', 'New recurring expense')
      }
      onClose={onClose}
    >
      <Fields>
        <TextField label={t('expenses.field.vendor', 'Vendor')} {...field('vendor')} />
        <TextField label={t('expenses.field.description', 'What for')} {...field('description')} />
        <AmountField
          className="third"
          label={t('expenses.field.total', 'Total with VAT')}
          {...field('amountOriginal')}
          format={formatSum}
          onChange={(amount) => set({ amountOriginal: amount ?? undefined })}
        />
        <CurrencyField
          className="third"
          {...field('currencyOriginal')}
          value={values.currencyOriginal ?? 'EUR'}
          onChange={setCurrency}
        />
        <Select
          className="third"
          label={t('expenses.vat.label', 'VAT')}
          value={String(values.taxRate ?? 0)}
          options={vatChoicesOf(countryCode, values.taxRate).map((rate) => ({
            value: String(rate),
            label: formatPercent(rate),
          }))}
          onChange={(rate) => set({ taxRate: Number(rate) })}
        />
        {values.currencyOriginal !== 'EUR' && (
          <NumberField
            label={t('expenses.field.rate', '1 {currency} in €', { currency: values.currencyOriginal ?? '' })}
            value={values.fxRate}
            onChange={(fxRate) => set({ fxRate: fxRate ?? undefined })}
          />
        )}
        <ExpenseCategoryField
          placeholder={t('expenses.vat.choose', 'Choose')}
          error={field('categoryId').error}
          value={values.categoryId}
          onChange={(categoryId) => set({ categoryId: categoryId ?? undefined })}
        />
        <ProjectField
          value={values.linkedProjectId}
          onChange={(project) => set({ linkedProjectId: project ?? undefined })}
        />
        <Select
          label={t('accounting.recurring.cadence', 'How often')}
          value={values.cadence ?? 'monthly'}
          options={[
            { value: 'monthly', label: t('accounting.recurring.monthly', 'Every month') },
            { value: 'quarterly', label: t('accounting.recurring.quarterly', 'Every quarter') },
            { value: 'yearly', label: t('accounting.recurring.yearly', 'Every year') },
            { value: 'custom', label: t('accounting.recurring.everyFew', 'Every few months') },
          ]}
          onChange={(cadence) => set({ cadence, intervalMonths: cadence === 'custom' ? 2 : undefined })}
        />
        {values.cadence === 'custom' && (
          <NumberField
            label={t('accounting.recurring.months', 'Months between')}
            step={1}
            {...field('intervalMonths')}
            onChange={(months) => set({ intervalMonths: months ?? undefined })}
          />
        )}
        <DayField label={t('expenses.recurring.first', 'First on')} {...field('startDate')} />
        <DayField
          label={t('accounting.recurring.end', 'Last day')}
          {...field('endDate')}
          value={values.endDate ?? ''}
        />
        <NumberField
          label={t('accounting.recurring.most', 'At most')}
          step={1}
          {...field('maxOccurrences')}
          onChange={(count) => set({ maxOccurrences: count })}
        />
        <div className="whole">
          <FileUploader
            accept="image/*,.heic,.heif,.pdf"
            label={
              values.attachment
                ? t('expenses.recurring.hasFile', 'Each draft has the contract with it. Drop another one.')
                : t('expenses.recurring.file', 'Contract or standing invoice, for each draft')
            }
            onFiles={([file]) => file && void take(file)}
          />
        </div>
      </Fields>
    </FormDialog>
  )
}
