import { isDay } from '@common/wallTime'
import type { RecurringExpenseSchedule, RecurringExpenseSeed } from '@/data/records/recurringExpenses'
import { isGiven, isNumber } from '@/shared/utils/plain'

export const cadences = ['monthly', 'quarterly', 'yearly', 'custom'] as const

/** What somebody enters: the expense, and when it comes again. */
export type RecurringExpenseInput = RecurringExpenseSeed &
  Pick<RecurringExpenseSchedule, 'cadence' | 'intervalMonths' | 'startDate' | 'endDate' | 'maxOccurrences'>

const codes = {
  amountOriginal: 'amountRequired',
  currencyOriginal: 'currencyRequired',
  taxRate: 'taxRateRequired',
  categoryId: 'categoryRequired',
  vendor: 'vendorRequired',
  description: 'descriptionRequired',
  cadence: 'cadenceInvalid',
  intervalMonths: 'intervalInvalid',
  startDate: 'startDateRequired',
  maxOccurrences: 'maxInvalid',
} as const

export type RecurringExpenseErrors = { [Field in keyof typeof codes]?: (typeof codes)[Field] } & {
  endDate?: 'endDateInvalid' | 'endBeforeStart'
}

const isCount = (value: unknown) => isNumber(value) && value >= 1

/** Looks at all fields, not only up to the first that is wrong. */
export function validateRecurringExpenseInput(input: RecurringExpenseInput): {
  valid: boolean
  errors: RecurringExpenseErrors
} {
  const { amountOriginal, taxRate, cadence, startDate, endDate, maxOccurrences } = input
  const isWrong: Record<keyof typeof codes, boolean> = {
    amountOriginal: !isNumber(amountOriginal) || amountOriginal <= 0,
    currencyOriginal: !input.currencyOriginal,
    taxRate: !isNumber(taxRate) || taxRate < 0 || taxRate > 100,
    categoryId: !input.categoryId,
    vendor: !input.vendor?.trim(),
    description: !input.description?.trim(),
    cadence: !cadence || !cadences.includes(cadence),
    intervalMonths: cadence === 'custom' && !isCount(input.intervalMonths),
    startDate: !isDay(startDate),
    maxOccurrences: isGiven(maxOccurrences) && !isCount(maxOccurrences),
  }
  const errors: RecurringExpenseErrors = Object.fromEntries(
    Object.entries(codes).filter(([field]) => isWrong[field as keyof typeof codes]),
  )
  if (isGiven(endDate) && !isDay(endDate)) errors.endDate = 'endDateInvalid'
  else if (isDay(endDate) && isDay(startDate) && endDate < startDate) errors.endDate = 'endBeforeStart'
  return { valid: !Object.keys(errors).length, errors }
}

export function templateSeedFromInput(input: RecurringExpenseInput): RecurringExpenseSeed {
  const { amountOriginal, currencyOriginal, fxRate, taxRate, vendor = '', description = '' } = input
  const { categoryId, vendorAddress, linkedProjectId, attachment } = input
  return {
    amountOriginal,
    currencyOriginal,
    taxRate,
    categoryId,
    fxRate: isNumber(fxRate) && fxRate > 0 ? fxRate : 1,
    vendor: vendor.trim(),
    description: description.trim(),
    ...(Boolean(vendorAddress) && { vendorAddress }),
    ...(linkedProjectId && { linkedProjectId }),
    ...(attachment?.url && { attachment }),
  }
}
