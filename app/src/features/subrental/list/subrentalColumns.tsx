import { Link2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { totalOf } from '@/data/rental'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, Status } from '@/shared/components'
import type { ListColumn } from '@/shared/components/ListPage'
import { Sum } from '@/shared/components/Sum'
import type { ReadRentalOnQuotes } from '@/shared/hooks/device/useRentalsOnQuotes'
import { formatDateSpan } from '@/shared/utils/dates'
import { ReturnMarks } from '../notes/ReturnMarks'
import { useWaitsFor } from '../requests/useWaitsFor'
import { nameOfSubrental, stateOf } from '../words'
import { DocumentMarks } from './DocumentSlots'
import { TimeAxis, TimeBar } from './TimeBar'

type Rental = RentalTransaction

const periodOf = ({ start_date, end_date }: Rental) => formatDateSpan(start_date, end_date || start_date)

interface SubrentalMarks {
  /** Whether others have some of its gear on the same days. */
  isTwice: (rental: Rental) => boolean
  /** Whether some of its gear was lost or broken since. */
  isShort: (rental: Rental) => boolean
  onOpenReturn: (rental: Rental, noteId: string | undefined) => void
}

export const subrentalColumns = (
  t: Translate,
  readOnQuotes: ReadRentalOnQuotes,
  { isTwice, isShort, onOpenReturn }: SubrentalMarks,
): readonly ListColumn<Rental>[] => [
  {
    id: 'status',
    label: t('subrentals.list.status', 'Status'),
    width: 112,
    onPhone: 'below',
    cell: (rental) => <StateCell rental={rental} />,
  },
  {
    id: 'renter',
    label: t('subrentals.list.renter', 'Renter'),
    onPhone: 'name',
    cell: (rental) => (
      <RenterCell
        rental={rental}
        isTwice={isTwice(rental)}
        isShort={isShort(rental)}
        onOpenReturn={(noteId) => onOpenReturn(rental, noteId)}
      />
    ),
  },
  {
    id: 'detail',
    isPhoneOnly: true,
    onPhone: 'detail',
    cell: (rental) => [rental.renter_name && rental.name, periodOf(rental)].filter(Boolean).join(', '),
  },
  {
    id: 'time',
    label: (
      <>
        <span className="sr-only">{t('subrentals.form.period', 'Period')}</span>
        <TimeAxis />
      </>
    ),
    from: 780,
    cell: (rental) => <TimeBar rental={rental} />,
  },
  {
    id: 'documents',
    label: t('subrentals.list.documents', 'Documents'),
    width: 116,
    from: 560,
    cell: (rental) => <DocumentMarks rental={rental} />,
  },
  {
    id: 'total',
    label: t('subrentals.list.total', 'Total'),
    width: 100,
    isNumber: true,
    onPhone: 'end',
    cell: (rental) => {
      const sold = readOnQuotes(rental)?.sold
      return <Sum amount={sold?.total ?? totalOf(rental)} currency={sold?.currency ?? rental.currency} />
    },
  },
]

function StateCell({ rental }: { rental: Rental }) {
  const { t } = useTranslation()
  const { level, text } = stateOf(rental, t)
  const waiting = useWaitsFor(rental)
  return (
    <Status level={level} compact={false} isQuiet={level !== 'triangle'}>
      {waiting ?? text}
    </Status>
  )
}

function RenterCell({
  rental,
  isTwice,
  isShort,
  onOpenReturn,
}: ComponentProps<typeof ReturnMarks> & { isTwice: boolean; isShort: boolean }) {
  const { t } = useTranslation()
  return (
    <span className="subrental-renter">
      <b className="clip">{nameOfSubrental(t, rental)}</b>
      {rental.renter_name && rental.name && <small className="clip desk">{rental.name}</small>}
      <span className="badges">
        {isTwice && <Badge tone="warning">{t('calendar.twice.title', 'Booked twice')}</Badge>}
        {isShort && <Badge tone="warning">{t('subrentals.short', 'Not in service')}</Badge>}
        <ReturnMarks rental={rental} onOpenReturn={onOpenReturn} />
      </span>
      {rental.linked_project_id && <Link2 aria-label={t('subrentals.list.linked', 'For an own project')} />}
    </span>
  )
}
