import { useLender } from '@/core/rental'
import { type NoteKind, type NoteSheet, partyOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { SignatureUpload } from '@/shared/components'
import type { NoteActions } from './useNoteActions'
import './NoteSignatures.css'

interface NoteSignaturesProps {
  kind: NoteKind
  sheet: NoteSheet
  actions: NoteActions
}

/** Both sides sign. Each stroke is kept, so that nothing is lost when the page closes. */
export function NoteSignatures({ kind, sheet, actions }: NoteSignaturesProps) {
  const { t } = useTranslation()
  const { rental, note, isClosed } = sheet
  const { name: owner } = useLender(rental)
  const { name, onBehalfOf } = partyOf(rental, kind)
  const isDelivery = kind === 'delivery'
  const renterLabel = isDelivery
    ? t('handover.pickedUpBy', 'Picked up by')
    : t('handover.returnedBy', 'Returned by')
  const houseLabel = isDelivery
    ? t('handover.handedOverBy', 'Handed over by')
    : t('handover.receivedBy', 'Received by')
  const who = [name, onBehalfOf && t('handover.for', 'for {name}', { name: onBehalfOf })].filter(Boolean)
  const sides = [
    { side: 'renter', label: [renterLabel, ...who].join(' '), image: note.signatureData },
    { side: 'house', label: [houseLabel, owner].filter(Boolean).join(' '), image: note.houseSignatureData },
  ] as const
  return (
    <section className="note-signatures">
      <h3>{t('handover.signatures', 'Signatures')}</h3>
      {sides.map(({ side, label, image }) =>
        isClosed ? (
          <figure key={side}>
            {image ? (
              <img src={image} alt={label} />
            ) : (
              <p className="muted">{t('handover.unsigned', 'Not signed')}</p>
            )}
            <figcaption>{label}</figcaption>
          </figure>
        ) : (
          <SignatureUpload
            key={side}
            label={label}
            signature={image}
            onChangeSignature={(signature) => actions.sign(side, signature)}
            countsStrokes
          />
        ),
      )}
    </section>
  )
}
