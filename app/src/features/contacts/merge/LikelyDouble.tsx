import type { DuplicatePair } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useMerge } from './useMerge'
import './LikelyDouble.css'

interface LikelyDoubleProps {
  contact: Contact
  pair: DuplicatePair
  onKeepApart: (pair: DuplicatePair) => void
  onMerged: (survivor: Contact) => void
}

/** Asks about the open contact whether it stands here twice. */
export function LikelyDouble({ contact, pair, onKeepApart, onMerged }: LikelyDoubleProps) {
  const { t } = useTranslation()
  const { mergeInto, dialog } = useMerge()
  const other = pair.contactA.id === contact.id ? pair.contactB : pair.contactA
  return (
    <div className="likely-double">
      <p>{t('contacts.merge.maybe', 'Is that also “{name}”?', { name: other.name })}</p>
      <Button size="sm" variant="quiet" onClick={() => onKeepApart(pair)}>
        {t('contacts.merge.twoPeople', 'Two people')}
      </Button>
      <Button size="sm" onClick={() => mergeInto([contact, other], onMerged)}>
        {t('contacts.merge.action', 'Merge')}
      </Button>
      {dialog}
    </div>
  )
}
