import { useMemo } from 'react'
import { useIssuer } from '@/core/companies'
import { fieldsOfCompany } from '@/core/expenses'
import { useLoaded } from '@/core/records'
import { inCategory, inCurrency, needsRate, onlyRateOf } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, Select, SuggestField, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { CashRegisterField, useCashRegisters } from '@/shared/components/CashRegisterField'
import { CompanyField } from '@/shared/components/CompanyField'
import { DayField } from '@/shared/components/DayField'
import { ExpenseCategoryField } from '@/shared/components/ExpenseCategoryField'
import { RateField, rateText } from '@/shared/components/RateField'
import { LockedFieldHint } from '@/shared/components/sales'
import { formatDayAndMonth } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { CurrencyField } from '../CurrencyField'
import { Fields } from '../Fields'
import { knownVendors } from '../knownVendors'
import { nearestRate } from '../nearestRate'
import { ProjectField } from '../ProjectField'
import { OcrConfidenceBadge } from './OcrConfidenceBadge'
import { TagsField } from './TagsField'
import type { ExpenseModel } from './useExpenseModel'
import { VatFields } from './VatFields'

interface ExpenseFieldsProps {
  model: ExpenseModel
  categories: readonly ExpenseCategory[]
  /** The expense is one of several that somebody goes through. */
  isInRun?: boolean
}

/** What an expense says. Outside of drafts only what it was for can still be changed. */
export function ExpenseFields({ model, categories, isInRun = false }: ExpenseFieldsProps) {
  const { t, locale } = useTranslation()
  const { expense, isDraft, set, setTotal, isStored } = model
  const [till] = useCashRegisters(expense)
  const all = useLoaded(expenses)
  const vendors = useMemo(() => knownVendors(all.filter(({ id }) => id !== expense.id)), [all, expense.id])
  const vendorNames = useMemo(() => [...vendors.values()].map(({ vendor = '' }) => vendor), [vendors])
  const { currencyOriginal = 'EUR', categoryId, linkedProjectId, taxLines, kind, amountOriginal } = expense
  const isTrip = kind === 'travel'
  const disabled = !isDraft || isTrip
  const taxRate = onlyRateOf(expense)
  const hasLines = Boolean(taxLines?.length) && taxRate === undefined
  /** A lock, or how sure the recognition was of what still stands there. */
  const endOf = (field?: string, value?: unknown) => {
    if (!isDraft) {
      return (
        <LockedFieldHint text={t('expenses.field.locked', 'Locked. Go back to the draft to change it.')} />
      )
    }
    const read = expense.ocrExtractedFields?.find((found) => found.field === field)
    return read && read.value === value && <OcrConfidenceBadge field={read} t={t} />
  }

  const { currency: usual, countryCode } = useIssuer(expense)
  const chooseCategory = (id: string | null) => {
    const [category, before] = [id, categoryId].map((known) => categories.find((each) => each.id === known))
    set({ categoryId: id ?? undefined, ...(!disabled && inCategory(expense, category, before, countryCode)) })
  }
  const chooseCurrency = (code: string) => {
    const category = categories.find(({ id }) => id === categoryId)
    set(inCurrency(expense, code, category, countryCode))
  }
  const readAs = (name: string) => expense.ocrExtractedFields?.find(({ field }) => field === name)?.value
  const read = readAs('currency')
  // What an expense begins with is nobody's choice; any other currency is.
  const isOpen = !disabled && ['EUR', usual].includes(currencyOriginal)
  const isOtherRead = isOpen && typeof read === 'string' && read !== currencyOriginal
  const typeTotal = (amount: number | null) => {
    // The receipt was read while somebody was still typing its total: the currency comes with the last digit.
    if (!isOtherRead || amount === null || amount !== readAs('amount')) return setTotal(amount ?? undefined)
    const typed = { ...expense, amountOriginal: amount }
    set({ amountOriginal: amount, ...inCurrency(typed, read, undefined, countryCode) })
  }
  const known = !disabled && needsRate(expense) ? nearestRate(all, expense) : undefined
  const nameVendor = (vendor: string) => {
    set({ vendor })
    // A vendor that was here before is for the same thing again.
    const last = categoryId ? undefined : vendors.get(vendor.trim().toLowerCase())
    if (last?.categoryId) chooseCategory(last.categoryId)
  }
  return (
    <Fields>
      <AmountField
        className="total"
        label={t('expenses.field.total', 'Total with VAT')}
        labelEnd={endOf('amount', amountOriginal)}
        hint={
          hasLines && isDraft && t('expenses.field.totalHint', 'To change it, choose one VAT rate first.')
        }
        // Where there is no keyboard that would bring one up, over the receipt.
        autoFocus={isDraft && (!amountOriginal || (isInRun && matchMedia('(pointer: fine)').matches))}
        onFocus={(event) => event.target.select()}
        enterKeyHint="next"
        value={amountOriginal}
        format={formatSum}
        suffix={currencyUnit(currencyOriginal)}
        disabled={disabled || hasLines}
        onChange={typeTotal}
      />
      <DayField
        label={t('expenses.field.date', 'Date')}
        labelEnd={endOf('date', expense.occurredAt)}
        value={expense.occurredAt}
        disabled={disabled}
        onChange={(occurredAt) => set({ occurredAt })}
      />
      {disabled ? (
        <TextField
          label={t('expenses.field.vendor', 'Vendor')}
          labelEnd={endOf()}
          value={expense.vendor}
          disabled
          onChange={() => {}}
        />
      ) : (
        <SuggestField
          label={t('expenses.field.vendor', 'Vendor')}
          labelEnd={endOf('vendor', expense.vendor)}
          value={expense.vendor}
          options={vendorNames}
          onChange={nameVendor}
        />
      )}
      <ExpenseCategoryField value={categoryId} onChange={chooseCategory} />
      <ProjectField
        value={linkedProjectId}
        onChange={(id) => set({ linkedProjectId: id, coveredWeeks: undefined })}
      />
      {!isTrip && <VatFields model={model} />}
      {!isTrip && (
        <>
          <CurrencyField
            className="third"
            labelEnd={endOf('currency', currencyOriginal === 'EUR' ? null : currencyOriginal)}
            value={currencyOriginal}
            disabled={disabled}
            onChange={chooseCurrency}
            hint={
              isOtherRead && (
                <Button variant="link" size="sm" onClick={() => chooseCurrency(read)}>
                  {t('expenses.field.readCurrency', 'The receipt says {currency}', { currency: read })}
                </Button>
              )
            }
          />
          {currencyOriginal !== 'EUR' && (
            <RateField
              className="third"
              currency={currencyOriginal}
              labelEnd={endOf()}
              hint={
                known ? (
                  <Button variant="link" size="sm" onClick={() => set({ fxRate: known.fxRate })}>
                    {t('expenses.field.knownRate', '{rate}, as on {date}', {
                      rate: rateText(known.fxRate ?? 0, locale),
                      date: formatDayAndMonth(known.occurredAt),
                    })}
                  </Button>
                ) : (
                  !needsRate(expense) &&
                  expense.amountEur !== undefined &&
                  `${formatSum(expense.amountEur, locale)} €`
                )
              }
              error={
                isStored && needsRate(expense) && !known && t('expenses.field.needsRate', 'Rate missing')
              }
              value={expense.fxRate}
              disabled={disabled}
              onChange={(fxRate) => set({ fxRate })}
            />
          )}
          <TextField
            className={currencyOriginal === 'EUR' ? 'rest' : 'third'}
            label={t('expenses.field.number', 'Receipt number')}
            labelEnd={endOf('receiptNumber', expense.receiptNumber)}
            value={expense.receiptNumber}
            disabled={disabled}
            onChange={(receiptNumber) => set({ receiptNumber })}
          />
        </>
      )}
      <TextField
        className="whole"
        label={t('expenses.field.description', 'What for')}
        value={expense.description}
        onChange={(description) => set({ description })}
      />
      {!isTrip && (
        <Select
          label={t('expenses.field.paidBy', 'Paid by')}
          value={expense.paymentMethod ?? 'bank'}
          options={[
            { value: 'bank', label: t('expenses.field.bank', 'Bank or card') },
            { value: 'cash', label: t('expenses.field.cash', 'Cash') },
          ]}
          onChange={(paymentMethod) =>
            set({
              paymentMethod,
              cashRegisterId: paymentMethod === 'cash' ? expense.cashRegisterId || till?.id : undefined,
            })
          }
        />
      )}
      {!isTrip && expense.paymentMethod === 'cash' && (
        <CashRegisterField
          document={expense}
          value={expense.cashRegisterId ?? ''}
          onChange={(cashRegisterId) => set({ cashRegisterId })}
        />
      )}
      <CompanyField
        document={expense}
        labelEnd={endOf()}
        disabled={!isDraft}
        onChange={(companyId) => set(fieldsOfCompany(expense, companyId))}
      />
      <TagsField key={expense.id} tags={expense.tags} onChange={(tags) => set({ tags })} />
    </Fields>
  )
}
