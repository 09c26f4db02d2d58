/*
 * Lists the offers of one group with a checkbox each, and one in the header for the whole group.
 * canTake decides, together with the invoice's currency, which offers are open; the others stay
 * visible but disabled, with a reason or a mark instead. The choice itself lives with the caller:
 * keys comes in, and onToggle reports what should change.
 */
import { canTake, type Offer, type OfferGroup } from '@/core/invoices'
import { useRecords } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { resolveProviderDisplayName } from '@/data/projects'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { sheetNameAmong } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { formatWeekday } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { Checkbox } from '..'
import { BilledMark } from './BilledMark'
import { formatSum } from './figures'
import { useLeftPay } from './useLeftPay'
import './SourceGroup.css'

/**
 * Returns a function, since the name depends on the group while the hooks have to run in the same
 * order whatever its kind.
 */
function useGroupName(project: Project | undefined) {
  const { t } = useTranslation()
  const rentalHouses = useRecords(userRentalHouses)
  const sheets = useRecords(timesheetProjects)
  const currentUserUid = useCurrentUid()
  return (group: OfferGroup): string => {
    if (group.kind === 'provider') {
      return group.pricing.isOwn
        ? t('invoices.sources.ownGear', 'Own gear')
        : resolveProviderDisplayName(group.pricing.assignment, {
            t,
            rentalHouses,
            project,
            currentUserUid,
          })
    }
    if (group.kind === 'timesheet')
      return t('invoices.sources.ofTimesheet', 'Timesheet {name}', {
        name: sheetNameAmong(sheets, group.sheet, t),
      })
    if (group.kind === 'lostItems') return t('invoices.sources.lostItems', 'Lost gear')
    if (group.kind === 'gearFees') return t('invoices.sources.gearFees', 'Own gear by contract')
    // Whatever kind is left here is named as down payments, so a new kind of group needs its own
    // branch above.
    return group.kind === 'expenses'
      ? t('invoices.sources.expenses', 'Expenses')
      : t('invoices.sources.downPayments', 'Down payments')
  }
}

interface SourceGroupProps {
  group: OfferGroup
  /**
   * Keys of the chosen offers. It may hold keys of other groups or of offers that are no longer
   * open; neither are counted or ticked here.
   */
  keys: ReadonlySet<string>
  /** The currency of the invoice, once it has one. */
  currency: string | null
  /** Where its gear comes from, with the names of houses that colleagues have chosen. */
  project?: Project | undefined
  /** A quote has sold the work: what is open came on top of it. */
  isQuoted?: boolean
  /**
   * The header hands over all offers of the group, including those that cannot be taken; a row
   * hands over just its own. Whoever receives them has to reckon with both.
   */
  onToggle: (offers: readonly Offer[], isOn: boolean) => void
}

/** What an invoice can take of a timesheet, of gear or of another source: each part with its sum, and whether it is on a paper. */
export function SourceGroup({
  group,
  keys,
  currency,
  project,
  isQuoted = false,
  onToggle,
}: SourceGroupProps) {
  const { t, locale } = useTranslation()
  const leftOf = useLeftPay()
  const nameOf = useGroupName(project)
  const { offers, kind } = group
  const isOpen = (offer: Offer) => canTake(offer, currency)
  /** What was taken off, and the work and bills of people who may be on the quote, came on top of nothing. */
  const isBeyond = (offer: Offer) =>
    isOpen(offer) && kind !== 'downPayments' && !(kind !== 'provider' && offer.isDoubtful)
  const open = offers.filter(isOpen)
  // Only open offers count as chosen. With 5 offers, 3 of them open and 2 of those chosen, the
  // header checkbox is indeterminate beside 2/5. Once all 3 are chosen it is ticked, though the
  // figure says 3/5.
  const chosen = open.filter(({ key }) => keys.has(key))
  // Gives the first reason that applies: not paid, then no price, then another currency. The last
  // needs the invoice to have a currency already; until then, offers in different currencies get
  // no such reason. An open offer usually ends with a falsy value, which React renders as nothing.
  const whyNot = ({ isUnpaid, amount, ...offer }: Offer) => {
    if (isUnpaid) return t('invoices.sources.unpaid', 'Not paid in full yet')
    if (amount === null) return t('invoices.sources.noPrice', 'No price')
    const isForeign = currency && offer.currency !== currency
    return isForeign && t('invoices.sources.inCurrency', 'In {currency}', { currency: offer.currency })
  }
  // A billed offer shows its mark instead of a reason. With isQuoted so does an open one, except
  // for down payments and for doubtful offers outside provider groups. An offer's currency is
  // written out only while the invoice has none and it is not EUR, as beyond that the sums would
  // be ambiguous.
  return (
    <section className="invoice-source" aria-label={nameOf(group)}>
      <header>
        <Checkbox
          checked={open.length > 0 && chosen.length === open.length}
          indeterminate={chosen.length > 0 && chosen.length < open.length}
          disabled={!open.length}
          onChange={(isOn) => onToggle(offers, isOn)}
        >
          <b>{nameOf(group)}</b>
        </Checkbox>
        <span className="muted">
          {chosen.length}/{offers.length}
        </span>
      </header>
      <ul>
        {offers.map((offer) => (
          <li key={offer.key}>
            <Checkbox
              className="grow"
              checked={keys.has(offer.key) && isOpen(offer)}
              disabled={!isOpen(offer)}
              onChange={(isOn) => onToggle([offer], isOn)}
            >
              <span className="grow clip">
                {[formatWeekday(offer.date, locale), offer.name, leftOf(offer)].filter(Boolean).join(', ')}
                {offer.detail && <small> {offer.detail}</small>}
              </span>
            </Checkbox>
            {offer.billedOn || (isQuoted && isBeyond(offer)) ? (
              <BilledMark paper={offer.billedOn} />
            ) : (
              <span className="muted">{whyNot(offer)}</span>
            )}
            <b className="figure">
              {offer.amount !== null && formatSum(offer.amount, locale)}
              {offer.amount !== null && !currency && offer.currency !== 'EUR' && (
                <small> {offer.currency}</small>
              )}
            </b>
          </li>
        ))}
      </ul>
    </section>
  )
}
