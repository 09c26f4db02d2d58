import { roundMoney } from '@common/money'
import { listShootingDays } from '@/data/projects'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import { shootDaysOf } from './agreedRental'
import type { GearRequest, GearRequestItem } from './gearRequest'
import { supplierIdOf } from './lentRows'
import { type NeededDays, neededDaysOf, shootOf } from './requestedGear'
import { isAgreed } from './statuses'

/** What something costs for a day, and for how many days it is paid. */
interface AgreedPrice {
  rate: number
  /** The rate of the last quote: all that is known of rows from before they kept what was agreed. */
  quoted: number
  days: number
  currency: string
}

interface PricedLine extends AgreedPrice {
  request: GearRequest
  item: GearRequestItem
}

/** Of the owner's last quote; undefined where a thing has come later. */
function quotedRateOf({ owner_user_id, gear_request_quotes = [] }: GearRequest, itemId: string) {
  const quotes = gear_request_quotes.filter(({ created_by }) => created_by === owner_user_id)
  const last = quotes.toSorted((a, b) => b.version - a.version)[0]
  const line = last?.items_snapshot.find(({ id }) => id === itemId)
  return line ? Number(line.finalDailyRate) : undefined
}

const pricedLinesOf = (request: GearRequest): PricedLine[] =>
  (request.gear_request_items ?? []).flatMap((item) => {
    const { final_daily_rate, total_price, quantity, item_status } = item
    if (item_status === 'declined' || final_daily_rate == null) return []
    const rate = Number(final_daily_rate)
    const days = Math.round(Number(total_price) / (rate * quantity))
    return {
      request,
      item,
      rate,
      quoted: quotedRateOf(request, item.id) ?? rate,
      days: Number.isFinite(days) && days > 0 ? days : shootDaysOf(request),
      currency: request.currency,
    }
  })

/** The lines that may stand for a share of a row: what was added from the request knows its own. */
function linesFor(share: ProviderAssignment, lines: readonly PricedLine[]): readonly PricedLine[] {
  const { _sharedFromUserId: owner, ownedGearItemId, deviceLibraryItemId } = share
  const ofOwner = lines.filter(({ request }) => owner && request.owner_user_id === owner)
  return (
    [
      ofOwner.filter(({ request, item }) => supplierIdOf(request, item.id) === share.id),
      ofOwner.filter(({ item }) => ownedGearItemId && item.owned_gear_id === ownedGearItemId),
      ofOwner.filter(
        ({ item }) => deviceLibraryItemId && item.device_library_item_id === deviceLibraryItemId,
      ),
    ].find((found) => found.length) ?? []
  )
}

const isOn = ({ request: { shoot_start: first, shoot_end } }: PricedLine, { start, end }: NeededDays) =>
  !first || !start || (first <= end && (shoot_end ?? first) >= start)

/** Lines for the same days stand for units beside each other. Others come besides, such as for a day that is shot again. */
function byDays(lines: readonly PricedLine[]): PricedLine[][] {
  const groups: PricedLine[][] = []
  for (const line of lines) {
    const { shoot_start: start, shoot_end: end } = line.request
    const days = { start: start ?? '', end: end ?? start ?? '' }
    const group = groups.find((known) => known.some((other) => isOn(other, days)))
    if (group) group.push(line)
    else groups.push([line])
  }
  return groups
}

/**
 * Says what was agreed for the units of a share. Several lines for one thing are shared out among its rows in their order,
 * so that all rows together cost what was agreed.
 */
function createPricing(lines: readonly PricedLine[], listed: ReadonlySet<string>) {
  const left = new Map(lines.map((line) => [line, line.item.quantity]))
  const takeFrom = (found: readonly PricedLine[], units: number): AgreedPrice | undefined => {
    const [first] = found
    if (!first) return undefined
    let open = units
    const sum = { rate: 0, quoted: 0 }
    const take = (line: PricedLine, count: number) => {
      sum.rate += line.rate * count
      sum.quoted += line.quoted * count
      open -= count
    }
    for (const line of found.filter(({ currency }) => currency === first.currency)) {
      const count = Math.min(open, left.get(line) ?? 0)
      left.set(line, (left.get(line) ?? 0) - count)
      take(line, count)
    }
    // More than was agreed will cost as much.
    if (open > 0) take(first, open)
    return { ...sum, days: first.days, currency: first.currency }
  }
  return (
    share: ProviderAssignment,
    units: number,
    periods: readonly NeededDays[],
  ): AgreedPrice | undefined => {
    const all = linesFor(share, lines)
    const then = all.filter((line) => periods.some((days) => isOn(line, days)))
    const fitting = then.length ? then : all
    const free = fitting.filter(
      ({ request, item }) =>
        supplierIdOf(request, item.id) === share.id || !listed.has(supplierIdOf(request, item.id)),
    )
    // Where the owner lends more units than before, the added row stands for the further ones alone.
    const found = free.length ? free : fitting
    const [first, ...others] = byDays(found)
    const price = first && takeFrom(first, units)
    // Of other days only what was agreed for them counts.
    const besides = others.flatMap((group) => {
      const count = Math.min(
        units,
        group.reduce((sum, line) => sum + (left.get(line) ?? 0), 0),
      )
      const own = count ? takeFrom(group, count) : undefined
      return own && own.currency === price?.currency ? own : []
    })
    return price && besides.reduce(joined, price)
  }
}

/** Both together, as one rate for all their days. */
function joined(one: AgreedPrice, other: AgreedPrice): AgreedPrice {
  const days = one.days + other.days
  const mean = (field: 'rate' | 'quoted') => (one[field] * one.days + other[field] * other.days) / days
  return { ...one, rate: mean('rate'), quoted: mean('quoted'), days }
}

interface Followed {
  requests: readonly GearRequest[]
  /** That of the project's budget. Other money can't stand among its rates. */
  currency: string
  /** Whether the person takes a quote now: then its prices count, whatever stood there. */
  isTaken?: boolean
}

/**
 * The plan with the prices that owners ask by now, where the budget reads them. What somebody has typed over an agreed
 * price stays. The very same project where nothing changes.
 */
export function withAgreedPrices(project: Project, { requests, currency, isTaken }: Followed): Project {
  const lines = requests
    .filter((request) => isTaken || isAgreed(request))
    .toSorted((a, b) => (a.created_at ?? '').localeCompare(b.created_at ?? ''))
    .flatMap(pricedLinesOf)
  const shares = [...project.categories, ...project.temporaryGear].flatMap(({ items }) =>
    items.flatMap(({ providerAssignments = [] }) => providerAssignments.map((share) => share?.id)),
  )
  const priceOf = createPricing(lines, new Set(shares))
  let isChanged = false
  const shoot = shootOf(listShootingDays(project))
  const priced = (item: GearItem, days: readonly NeededDays[]) => (share: ProviderAssignment) => {
    const price = share?._sharedFromUserId ? priceOf(share, share.quantity ?? item.quantity, days) : undefined
    if (!price) return share
    const agreedRate = roundMoney(price.rate)
    const isOwnMoney = price.currency === currency
    const { customRate: typed, agreedRate: known, agreedCurrency: foreign } = share
    const before = known === undefined ? roundMoney(price.quoted) : foreign ? undefined : known
    const isUntouched = typed === before || (known === undefined && typed === undefined)
    const next = {
      ...share,
      customRate: isTaken || isUntouched ? (isOwnMoney ? agreedRate : undefined) : typed,
      agreedRate,
      agreedDays: price.days,
      agreedCurrency: isOwnMoney ? undefined : price.currency,
    }
    const fields = ['customRate', 'agreedRate', 'agreedDays', 'agreedCurrency'] as const
    if (fields.every((field) => next[field] === share[field])) return share
    isChanged = true
    // A field without a value would count as somebody's edit.
    for (const field of fields) if (next[field] === undefined) delete next[field]
    return next
  }
  const inAll = (categories: Category[]) =>
    categories.map((category) => ({
      ...category,
      items: category.items.map((item) =>
        item.providerAssignments?.some((share) => share?._sharedFromUserId)
          ? {
              ...item,
              providerAssignments: item.providerAssignments.map(priced(item, neededDaysOf(category, shoot))),
            }
          : item,
      ),
    }))
  const next = {
    ...project,
    categories: inAll(project.categories),
    temporaryGear: inAll(project.temporaryGear),
  }
  return isChanged ? next : project
}
