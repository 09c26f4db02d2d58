import { PackageCheck, PackageOpen, ReceiptText, Undo2 } from 'lucide-react'
import { useMemo } from 'react'
import { restOfRental, useBillingSoon } from '@/core/invoices'
import type { RentalOnQuotes } from '@/data/quotes'
import type { RentalDocumentKey, RentalTransaction } from '@/data/records/rentalTransactions'
import {
  billOf,
  countLineUnits,
  countNotedLater,
  isFullyReturned,
  linesOf,
  nextStepOf,
  quantitiesAtRenter,
  rentalDaysOf,
  summarizeAllReturnConditions,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { moveSubrental } from '../moveSubrental'
import { statusName } from '../words'

const unitsIn = (rental: RentalTransaction): number =>
  linesOf(rental).reduce((sum, line) => sum + countLineUnits(line), 0)

/** The one button of a sub-rental: what comes next, and what there is to know of it. Without a step there is no button. */
export function useNextStep(
  rental: RentalTransaction,
  onQuotes: RentalOnQuotes | null,
  onMake: (key: RentalDocumentKey) => void,
) {
  const { t, tPlural } = useTranslation()
  const today = useToday()
  const records = useBillingSoon()
  const { rest, paper } = useMemo(
    () => (records ? restOfRental(rental, records) : { rest: null, paper: undefined }),
    [rental, records],
  )
  const invoice = paper?.kind === 'invoice' ? paper.invoice : undefined
  // A rental's own invoice is never followed by a second one: a new one takes its place.
  const ownNumber = paper?.kind === 'rental' ? rental.invoice_number : undefined
  const isBilled = !!(invoice || ownNumber)
  const isLonger = !!rest && rentalDaysOf(rest) < rentalDaysOf(rental)
  const step = nextStepOf(rental, {
    today,
    isInBooks: !!invoice,
    isSold: !!onQuotes?.orders.length,
    // Of the own gear of a project, somebody may have billed a part alone.
    hasMore: isBilled && !!rest && (isLonger || !rental.linked_project_id),
  })
  /** What invoices have left: gear that joined since, or days. */
  const openText = (open: RentalTransaction): string => {
    const units = unitsIn(open)
    if (units < unitsIn(rental)) {
      return tPlural('subrentals.next.unbilledUnits', units, {
        one: '{count} unit is on no invoice.',
        other: '{count} units are on no invoice.',
      })
    }
    const days = rentalDaysOf(open)
    return open.start_date === rental.start_date
      ? tPlural('subrentals.next.unbilled', days, {
          one: '{count} day is on no invoice.',
          other: '{count} days are on no invoice.',
        })
      : tPlural(
          'subrentals.next.longer',
          days,
          {
            one: '{count} day is not on invoice {number}.',
            other: '{count} days are not on invoice {number}.',
          },
          { number: ownNumber || invoice?.invoiceNumber || t('invoices.sources.aDraft', 'a draft') },
        )
  }
  const unbilled = isBilled && rest && billOf(rest).total > 0 ? openText(rest) : ''
  // How the gear came back is said also where nobody owes anything for it.
  if (!step && rental.status !== 'returned') return null
  if (step === 'handOver') {
    const label = t('handover.handOver', 'Hand over gear')
    return {
      step,
      icon: PackageCheck,
      label,
      hint: t(
        'subrentals.next.handOver',
        '“{button}” opens the delivery note: tick or scan what leaves, sign, done.',
        { button: label }, // On phones it stands at the other end of the screen.
      ),
      run: () => onMake('deliveryNote'),
    }
  }
  if (step === 'takeBack') {
    const out = [...quantitiesAtRenter(rental).values()].reduce((sum, units) => sum + units, 0)
    return {
      step,
      icon: PackageOpen,
      label: t('handover.takeBack', 'Take back'),
      hint: tPlural('subrentals.next.out', out, {
        one: '{count} unit is out.',
        other: '{count} units are out.',
      }),
      run: () => onMake('returnNote'),
    }
  }
  if (step === 'invoiceRest' && rest) {
    return {
      step,
      icon: ReceiptText,
      label: ownNumber
        ? t('subrentals.next.invoice', 'Write invoice')
        : t('subrentals.next.invoiceRest', 'Invoice the rest'),
      hint: openText(rest),
      run: () => onMake('invoice'),
    }
  }
  const { damaged, missing } = summarizeAllReturnConditions(rental)
  const later = countNotedLater(rental)
  const count = unitsIn(rental)
  const found = [
    missing && tPlural('handover.missing', missing, { one: '{count} missing', other: '{count} missing' }),
    damaged && t('handover.damaged', '{count} damaged', { count: damaged }),
    later && t('handover.later.mark', '{count} noted later', { count: later }),
  ].filter(Boolean)
  const isUnnoted = step === 'returned' && !isFullyReturned(rental)
  const condition = found.length
    ? t('subrentals.next.issues', 'Back, but {issues}.', { issues: found.join(', ') })
    : isUnnoted && unbilled
      ? t('subrentals.next.unnotedReturn', 'Nobody has noted that it came back.')
      : isUnnoted
        ? t(
            'subrentals.next.unnoted',
            'It is billed, and its days are over. Nobody has noted that it came back.',
          )
        : tPlural('subrentals.next.back', count, {
            one: 'The unit is back. No damage is noted.',
            other: 'All {count} units are back. No damage is noted.',
          })
  const hint = [condition, unbilled].filter(Boolean).join(' ')
  if (!step) return { step, hint }
  return step === 'returned'
    ? {
        step,
        icon: Undo2,
        label: t('handover.setStatus', 'Set to “{status}”', { status: statusName(t, 'returned') }),
        hint,
        run: () => moveSubrental(rental, 'returned', t),
      }
    : {
        step,
        icon: ReceiptText,
        label: t('subrentals.next.invoice', 'Write invoice'),
        hint,
        run: () => onMake('invoice'),
      }
}
