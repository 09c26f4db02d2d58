import {
  ClipboardList,
  FileText,
  type LucideIcon,
  PackageCheck,
  PackageOpen,
  Plane,
  ReceiptText,
} from 'lucide-react'
import type { RentalDocumentKey, RentalTransaction } from '@/data/records/rentalTransactions'
import { documentMark } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Spinner } from '@/shared/components/Spinner'
import { StoredPicture } from '@/shared/components/StoredPicture'
import { isLocalImage } from '@/shared/services/imageStorageService'
import { classNames } from '@/shared/utils/classNames'
import type { SubrentalDocuments } from '../useSubrentalDocuments'
import { documentName } from '../words'

/** What can be made, in the order of all slots. */
export const shownDocuments: readonly { key: RentalDocumentKey; icon: LucideIcon }[] = [
  { key: 'quote', icon: FileText },
  { key: 'deliveryNote', icon: PackageCheck },
  { key: 'returnNote', icon: PackageOpen },
  { key: 'invoice', icon: ReceiptText },
  { key: 'carnet', icon: Plane },
  { key: 'gearList', icon: ClipboardList },
]

const isFinalizedNote = ({ deliveryNote, returnNote }: RentalTransaction, key: RentalDocumentKey) =>
  !!{ deliveryNote, returnNote }[key as 'deliveryNote' | 'returnNote']?.finalizedAt

/** A note that was finalized is there, also before anybody has printed it. */
const isMade = (rental: RentalTransaction, key: RentalDocumentKey) =>
  !!rental.documentThumbnails?.[key] || isFinalizedNote(rental, key)

/** Which documents a sub-rental has, at a glance. */
export function DocumentMarks({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const names = shownDocuments.filter(({ key }) => isMade(rental, key)).map(({ key }) => documentName(t, key))
  return (
    <span className="subrental-marks" title={names.join(', ')}>
      <span className="sr-only">{names.join(', ')}</span>
      {shownDocuments.map(({ key, icon: Icon }) => (
        <i key={key} aria-hidden="true" className={isMade(rental, key) ? 'is-made' : undefined}>
          <Icon />
        </i>
      ))}
    </span>
  )
}

/** The paper of a finalized note stays as it was signed, whatever became of the rental. */
const isOutdated = (rental: RentalTransaction, key: RentalDocumentKey) => {
  const mark = rental.documentMarks?.[key]
  return !!mark && !isFinalizedNote(rental, key) && mark !== documentMark(rental, key)
}

interface DocumentSlotsProps {
  rental: RentalTransaction
  busy: SubrentalDocuments['busy']
  onMake: (key: RentalDocumentKey) => void
}

/** One slot for each document: its first page once it was made. A press makes it, or makes it anew. */
export function DocumentSlots({ rental, busy, onMake }: DocumentSlotsProps) {
  const { t } = useTranslation()
  return (
    <ul className="subrental-slots">
      {shownDocuments.map(({ key, icon: Icon }) => {
        const picture = rental.documentThumbnails?.[key]
        const changed = isOutdated(rental, key)
        return (
          <li key={key}>
            <button
              type="button"
              aria-busy={busy === key}
              // A button that is really disabled would lose the focus.
              aria-disabled={busy !== null}
              onClick={() => busy === null && onMake(key)}
            >
              <span className={classNames('page', isMade(rental, key) && 'is-made')}>
                {busy === key ? (
                  <Spinner />
                ) : (
                  <>
                    <Icon />
                    {isLocalImage(picture) && <StoredPicture src={picture} alt="" />}
                  </>
                )}
              </span>
              {documentName(t, key)}
              {changed && (
                <small className="attention">{t('subrentals.document.changed', 'Changed since')}</small>
              )}
            </button>
          </li>
        )
      })}
    </ul>
  )
}
