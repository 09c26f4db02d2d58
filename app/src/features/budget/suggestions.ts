import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { chargeByTerms, chargeOfRow, costByTerms, isInOwnCurrency } from '@/data/analytics'
import { costIn, isSameVendor } from '@/data/billing'
import {
  amountAt,
  amountOf,
  type BudgetProvider,
  budgetProviderKey,
  buildInsuranceBudgetRows,
  computeCateringPlan,
  computeInsuranceCost,
  computeSubRentalAutoSource,
  computeVehicleAutoSource,
  isPaidFor,
  labourOf,
  loggedKm,
  ownedInsuranceCost,
  prorateOwnedGearPolicies,
  rentedInsuranceCost,
  rollupTravelExpenses,
  type SubItem,
  sumOf,
  surchargeNames,
  timesheetDays,
} from '@/data/budget'
import type { AgreedSum } from '@/data/contracts'
import { withPoliciesOfSets } from '@/data/insurance'
import { comingItems, listShootingDays, projectVehicles } from '@/data/projects'
import type { Agreement } from '@/data/records/customAgreements'
import type { Expense } from '@/data/records/expenses'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import type { DayFigures } from '@/data/time-tracking'
import type { Translate, TranslatePlural } from '@/i18n'
import { formatCurrency, getUserCurrency } from '@/shared/utils/currency'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Category, CrewMember, Project, ProviderAssignment } from '@/types'
import { planCrew, totalOfItems } from './crewPlan'

/** An amount that follows from what the project holds already, and where it comes from. */
export interface Suggestion {
  total: number
  from: string
  items: readonly SubItem[]
}

export interface LineSuggestions {
  plan?: Suggestion
  actual?: Suggestion
  /** What was agreed or spent in other money, which the budget can't add up, in words. */
  elsewhere?: string
  /** What the crew has cost without this line, where their figure was entered with it. */
  crewWithout?: number
}

export interface BudgetRecords {
  rentalTransactions: readonly RentalTransaction[]
  ownedGear: readonly OwnedGearItem[]
  gearSets: readonly GearSet[]
  expenses: readonly Expense[]
  timesheetProjects: readonly TimesheetProject[]
  timeEntries: readonly TimeEntry[]
  customAgreements: readonly Agreement[]
  rentalHouses: readonly UserRentalHouse[]
  /** The insurance rate of own gear in percent, where the project has none of its own. */
  insuranceRatePercent?: number | null | undefined
  /** Whether a receipt is for nights in a hotel, by its category. */
  isHotel?: (expense: Expense) => boolean
  /** Whether the contact that a receipt names is this person, who may bill under the name of a company. */
  isFrom?: (expense: Expense, person: CrewMember) => boolean
  /** What an expense cost the project, net. */
  costOf: (expense: Expense) => number
  /** On which sums contracts with people of the crew agree, by the ids of these people. */
  agreedSums?: ReadonlyMap<string, AgreedSum>
  /** The hours are those of the person who plans. */
  isOwnWork?: boolean
  /** What the approved weeks of the crew pay, and the work of their days. */
  approved?: { total: number; days: readonly DayFigures[]; elsewhere?: readonly ForeignSum[] }
}

export interface RentedRow {
  assignmentId: string
  name: string
  quantity: number
  rate: number | undefined
  /** What a connection asks in another currency, which the budget can't add up. */
  foreign: { rate: number; currency: string } | undefined
  /** The days that were agreed with a connection. */
  days: number | undefined
  /** The card of gear that comes for some days, which it is paid for. */
  list: Category
  assignment: ProviderAssignment
}

const isConnection = (budgetKey: string) => budgetKey.startsWith('shared_')

/** What one house or connection supplies, with its rates. */
export const rentedRowsOf = ({ categories, temporaryGear }: Project, budgetKey: string): RentedRow[] =>
  [...categories, ...temporaryGear].flatMap((list) =>
    comingItems([list]).flatMap(({ name, quantity, providerAssignments = [] }) =>
      providerAssignments
        .filter((assignment) => isPaidFor(assignment) && budgetProviderKey(assignment) === budgetKey)
        .map((assignment) => ({
          assignmentId: assignment.id,
          name,
          quantity: assignment.quantity ?? quantity,
          rate: assignment.customRate,
          foreign:
            assignment.agreedRate && assignment.agreedCurrency
              ? { rate: assignment.agreedRate, currency: assignment.agreedCurrency }
              : undefined,
          days: assignment.agreedDays,
          list,
          assignment,
        })),
    ),
  )

/** What connections ask in other money than the budget's, as in "600.00 CHF agreed". */
function agreedElsewhere(t: Translate, rows: readonly RentedRow[], shootingDays: number): string {
  const sums = new Map<string, number>()
  for (const { rate, foreign, days = shootingDays } of rows) {
    if (!foreign || rate !== undefined) continue
    sums.set(foreign.currency, (sums.get(foreign.currency) ?? 0) + foreign.rate * days)
  }
  return [...sums]
    .map(([currency, sum]) =>
      t('billing.rates.foreign', '{price} agreed', { price: formatCurrency(sum, currency) }),
    )
    .join(', ')
}

interface ForeignSum {
  amount: number
  currency: string
}

/** What receipts say in other money than the budget's. */
function foreignSumsOf(bills: readonly Expense[]): ForeignSum[] {
  const own = getUserCurrency()
  return bills
    .filter((bill) => !!bill.amountOriginal && !costIn(own, bill))
    .map(({ amountOriginal, currencyOriginal = 'EUR' }) => ({
      amount: amountOf(amountOriginal),
      currency: currencyOriginal,
    }))
}

/** Sums in other money than the budget's, as in "238.00 € spent". */
const spentElsewhere = (t: Translate, sums: readonly ForeignSum[]): string =>
  [...groupBy(sums, ({ currency }) => currency)]
    .map(([currency, some]) =>
      t('billing.spentElsewhere', '{price} spent', {
        price: formatCurrency(sumOf(some.map(({ amount }) => amount)), currency),
      }),
    )
    .join(', ')

export interface BoughtRow {
  id: string
  name: string
  quantity: number
  price: number | undefined
}

/**
 * What nobody supplies has to be bought, unless a timesheet says that somebody has used their own. A row with a price
 * stays here, whoever supplies it later.
 */
export function boughtRowsOf({ categories, temporaryGear, billingSettings = {} }: Project): BoughtRow[] {
  const prices = new Map(billingSettings.purchases?.map(({ id, price }) => [id, price]))
  return comingItems([...categories, ...temporaryGear]).flatMap(
    ({ id, name, quantity, providerAssignments, _ttSyncKey }) =>
      (providerAssignments?.length || _ttSyncKey) && !prices.has(id)
        ? []
        : [{ id, name, quantity, price: prices.get(id) }],
  )
}

/** Suggested amounts by the key of their line; lines without a source have none. */
export function suggestAmounts(
  { t, tPlural, format }: { t: Translate; tPlural: TranslatePlural; format: (amount: number) => string },
  project: Project,
  providers: readonly BudgetProvider[],
  records: BudgetRecords,
): ReadonlyMap<string, LineSuggestions> {
  const { id: projectId, crew = [], temporaryCrew = [], budget = {}, billingSettings = {} } = project
  const { billingActuals = {} } = project
  const rentalDays = listShootingDays(project).length
  const daysText = (count: number) =>
    tPlural(
      'billing.from.days',
      count,
      { one: '{count} day', other: '{count} days' },
      { count: formatQuantity(count) },
    )
  const suggestions = new Map<string, LineSuggestions>()
  const suggest = (key: string, kind: 'plan' | 'actual', suggestion: Suggestion) => {
    if (suggestion.total > 0) suggestions.set(key, { ...suggestions.get(key), [kind]: suggestion })
  }

  const noteElsewhere = (key: string, text: string) => {
    const line = suggestions.get(key)
    if (text)
      suggestions.set(key, { ...line, elsewhere: line?.elsewhere ? `${line.elsewhere}, ${text}` : text })
  }
  const suggestSpent = (
    key: string,
    bills: readonly Expense[],
    suggestion: Suggestion,
    otherSums: readonly ForeignSum[] = [],
  ) => {
    const elsewhere = spentElsewhere(t, [...otherSums, ...foreignSumsOf(bills)])
    const from = elsewhere ? `${suggestion.from}, ${elsewhere}` : suggestion.from
    suggest(key, 'actual', { ...suggestion, from })
    noteElsewhere(key, elsewhere)
  }

  const { rates, sums, around, hasOwnLabour } = planCrew(project, records.agreedSums)
  suggest('crew', 'plan', {
    total: totalOfItems([...rates, ...sums]),
    from: [
      rates.length > 0 &&
        tPlural('billing.from.rates', rates.length, { one: '{count} day rate', other: '{count} day rates' }),
      sums.length > 0 &&
        tPlural('billing.from.lumpSums', sums.length, {
          one: '{count} lump sum',
          other: '{count} lump sums',
        }),
    ]
      .filter(Boolean)
      .join(', '),
    items: [...rates, ...sums],
  })
  const {
    timesheetProjects,
    timeEntries,
    customAgreements,
    approved = { total: 0, days: [], elsewhere: [] },
  } = records
  // The work of people who plan with their own time costs nothing from outside.
  const labour = labourOf(
    records.isOwnWork || hasOwnLabour
      ? []
      : timesheetDays(projectId, timesheetProjects, timeEntries, customAgreements),
  )
  const handedIn = labourOf(approved.days)
  const { costOf } = records
  const receipts = records.expenses.filter(
    (expense) => expense.linkedProjectId === projectId && !expense.deleted && expense.kind !== 'travel',
  )
  const people = [...crew, ...temporaryCrew].filter(({ ownLabour }) => !ownLabour)
  const hotels = project.productionHub?.hotels ?? []
  /** Receipts that stand for weeks of the crew, and bills of its people. */
  const fees = receipts.filter(
    (bill) =>
      bill.coveredWeeks?.length ||
      people.some((one) => (one.name && isSameVendor(bill.vendor, one.name)) || records.isFrom?.(bill, one)),
  )
  const nights = receipts.filter(
    (bill) =>
      !fees.includes(bill) &&
      (records.isHotel?.(bill) || hotels.some(({ name }) => name && isSameVendor(bill.vendor, name))),
  )
  const feeTotal = sumOf(fees.map(costOf))
  const from = t('billing.from.timesheets', 'Timesheets')
  const isThere = (key: string) =>
    [budget, billingActuals].some((amounts) => amountAt(amounts, key) !== undefined)
  /** `inPay` is as much of it as the pay of the crew has. */
  const lineOf = (key: string, total: number, inPay = total) => ({ key, total: roundMoney(total), inPay })
  const lines = [
    lineOf('overtime', labour.overtime + handedIn.overtime, handedIn.overtime),
    ...surchargeNames
      .map((name) => lineOf(`surcharges.${name}`, labour.surcharges[name] + handedIn.surcharges[name]))
      .filter(({ key }) => isThere(key)),
  ]
  // What has no line of its own stays with the crew, or nobody would count it.
  const apart = lines.filter(({ key }) => isThere(key))
  const payWithout = (others: typeof lines) =>
    roundMoney(labour.work + approved.total + feeTotal - sumOf(others.map(({ inPay }) => inPay)))
  /** A figure of the crew that was entered before these lines had amounts holds them still. */
  const crewWithout = (line: (typeof lines)[number]) => {
    const all = [...new Set([...apart, line])]
    const open = all.filter(({ key }) => !amountOf(amountAt(billingActuals, key)))
    const pay = payWithout(all)
    const doubled = roundMoney(amountOf(billingActuals.crew) - pay)
    const isDoubled = doubled > 0 && doubled <= roundMoney(sumOf(open.map(({ inPay }) => inPay)))
    return isDoubled && open.includes(line) ? roundMoney(pay + Math.max(0, doubled - line.inPay)) : undefined
  }
  for (const line of lines) {
    const { key, total } = line
    if (apart.includes(line) || labour.overtime) suggest(key, 'actual', { total, from, items: [] })
    suggestions.set(key, { ...suggestions.get(key), crewWithout: crewWithout(line) })
  }
  suggestSpent('crew', fees, { total: payWithout(apart), from, items: [] }, approved.elsewhere)
  suggest('prep', 'plan', {
    total: totalOfItems(around.rates),
    from: t('billing.from.prep', 'Day rates × {days}', { days: daysText(around.days) }),
    items: around.rates,
  })

  const catering = computeCateringPlan({
    cateringCalc: budget.cateringCalc,
    crew,
    temporaryCrew,
    rentalDays,
  })
  suggest('catering', 'plan', {
    total: catering.total,
    from: `${tPlural('billing.from.people', catering.people, { one: '{count} person', other: '{count} people' })} × ${daysText(catering.days)} × ${format(catering.rate)}`,
    items: [],
  })

  const vehicles = computeVehicleAutoSource({
    cars: projectVehicles(project.projectRequirements),
    rentalDays,
    transportCalc: budget.transportCalc,
    actualKm: loggedKm(projectId, records.timesheetProjects, records.timeEntries),
  })
  suggest('transport', 'plan', {
    total: vehicles.total,
    from: vehicles.subItems.map(({ label }) => label).join(', '),
    items: vehicles.subItems,
  })
  if (vehicles.km?.actualKm) {
    suggest('transport', 'actual', {
      total: vehicles.km.chargedCost,
      from: t('billing.from.km', '{km} km driven', { km: vehicles.km.actualKm }),
      items: [],
    })
  }

  /** Own gear on an own job costs nobody anything, also where the client pays for it. */
  const isOnOwnJob = ({ contact_id, renter_name = '' }: RentalTransaction) =>
    !renter_name.trim() ||
    (!!contact_id && contact_id === project.productionContactId) ||
    isSameVendor(renter_name, project.client)
  const subRentals = computeSubRentalAutoSource({
    rentalTransactions: records.rentalTransactions.filter(
      (rental) => !isOnOwnJob(rental) && isInOwnCurrency(rental),
    ),
    projectId,
  })
  // The gear is one's own: a customer pays for it, and nobody spends money on it.
  suggest('subrental', 'plan', {
    total: subRentals.total,
    from: tPlural('billing.from.documents', subRentals.subItems.length, {
      one: '{count} document',
      other: '{count} documents',
    }),
    items: subRentals.subItems,
  })

  const prices = boughtRowsOf(project)
    .map(({ price }) => amountOf(price))
    .filter((price) => price > 0)
  suggest('purchase', 'plan', {
    total: roundMoney(sumOf(prices)),
    from: tPlural('billing.from.purchases', prices.length, {
      one: '{count} purchase price',
      other: '{count} purchase prices',
    }),
    items: [], // The fields for them stand above.
  })

  const booked = t('billing.from.expenses', 'Linked expenses, also drafts')
  const billsOfHouses = new Set<Expense>()
  let rentalInsurance = 0
  const houses: { cost: number; isInsured: boolean }[] = []
  for (const { budgetKey, name: provider } of providers) {
    const isShared = isConnection(budgetKey)
    if (!budgetKey.startsWith('rental_') && !isShared) continue
    const house = records.rentalHouses.find(({ id }) => budgetKey === `rental_${id}`)
    const bills = receipts.filter(
      (bill) => !fees.includes(bill) && !billsOfHouses.has(bill) && isSameVendor(bill.vendor, provider),
    )
    for (const bill of bills) billsOfHouses.add(bill)
    suggestSpent(budgetKey, bills, {
      total: roundMoney(sumOf(bills.map(costOf))),
      from: booked,
      items: bills.map((bill) => ({
        label: bill.receiptNumber || bill.description || provider,
        value: costOf(bill),
      })),
    })
    // What connections have agreed to counts for shooting days.
    const charge = isShared
      ? { days: rentalDays, discount: 0 }
      : chargeByTerms(project, house?.custom_pricing_rules)
    const rented = rentedRowsOf(project, budgetKey)
    noteElsewhere(budgetKey, agreedElsewhere(t, rented, rentalDays))
    const priced = rented
      .filter(({ rate }) => amountOf(rate) > 0)
      .map((row) => ({
        ...row,
        // A connection is asked for all of it at once, and for the same days, which the owner may have changed since.
        charge: !isShared
          ? chargeOfRow(project, row, charge)
          : row.days && row.days !== rentalDays
            ? { days: row.days, discount: 0 }
            : charge,
      }))
    const items = priced.map((row) => ({
      label: row.charge === charge ? row.name : `${row.name} · ${daysText(row.charge.days)}`,
      value: roundMoney(costByTerms(row.rate, row.charge)),
    }))
    const charges = groupBy(priced, (row) => `${row.charge.days} ${row.charge.discount}`)
    const from = [...charges.values()].map((rows) => {
      const { days, discount } = rows[0]?.charge ?? charge
      const rates = tPlural('billing.from.rates', rows.length, {
        one: '{count} day rate',
        other: '{count} day rates',
      })
      return discount
        ? t('billing.from.discounted', '{rates} × {days}, {percent}% off', {
            rates,
            days: daysText(days),
            percent: formatQuantity(discount),
          })
        : `${rates} × ${daysText(days)}`
    })
    suggest(budgetKey, 'plan', {
      total: roundMoney(sumOf(items.map(({ value }) => value))),
      from: from.join(', '),
      items,
    })
    const insurance = billingSettings.lineInsurance?.[budgetKey]
    if (insurance) rentalInsurance += computeInsuranceCost(insurance, amountOf(budget[budgetKey]))
    if (!isShared) {
      const cost = amountOf(budget[budgetKey]) || roundMoney(sumOf(items.map(({ value }) => value)))
      houses.push({ cost, isInsured: !!insurance })
    }
  }

  const { ownedGear } = records
  const policyProration = prorateOwnedGearPolicies({
    ownedGear: withPoliciesOfSets(project, records),
    categories: [...project.categories, ...project.temporaryGear],
    shootDays: rentalDays,
  })
  const rented = rentedInsuranceCost(project, houses, records.insuranceRatePercent)
  const rentedRow = rented && {
    label:
      rented.base === 'value'
        ? t('billing.from.rentedValue', 'Rented gear, {percent}% of its estimated value of {sum}', {
            percent: formatQuantity(rented.ratePercent),
            sum: format(rented.sum),
          })
        : t('billing.from.rentedCost', 'Rented gear, {percent}% of {sum} rental', {
            percent: formatQuantity(rented.ratePercent),
            sum: format(rented.sum),
          }),
    value: rented.amount,
  }
  const rows = buildInsuranceBudgetRows({
    policyProration,
    rentalDays,
    insuranceByProvider: {
      owned: {
        amount: ownedInsuranceCost(
          project,
          ownedGear,
          policyProration.coveredIds,
          records.insuranceRatePercent,
        ),
      },
      rental: { amount: roundMoney(rentalInsurance) },
    },
    t,
  })
  const policies = rentedRow ? [...rows, rentedRow] : rows
  suggest('insurance', 'plan', {
    total: roundMoney(sumOf(policies.map(({ value }) => value))),
    from: policies.map(({ label }) => label).join(', '),
    items: policies.length > 1 ? policies : [], // A single one would say the same as the sum.
  })

  const others = records.expenses.filter(
    (expense) => !fees.includes(expense) && !nights.includes(expense) && !billsOfHouses.has(expense),
  )
  const hotelBills = nights.filter((bill) => !billsOfHouses.has(bill))
  suggestSpent('hotel', hotelBills, {
    total: roundMoney(sumOf(hotelBills.map(costOf))),
    from: booked,
    items: [],
  })
  const spent = rollupTravelExpenses({ projectId, ...records, expenses: others })
  const ofProject = others.filter(({ linkedProjectId, deleted }) => linkedProjectId === projectId && !deleted)
  const isTrip = ({ kind }: Expense) => kind === 'travel'
  suggestSpent('travel', ofProject.filter(isTrip), {
    total: spent.travel,
    from: spent.perDiemTotal ? t('billing.from.perDiems', 'Linked expenses and per diems') : booked,
    items: [],
  })
  suggestSpent(
    'expenses',
    ofProject.filter((expense) => !isTrip(expense)),
    { total: spent.expenses, from: booked, items: [] },
  )
  return suggestions
}
