import { useCallback, useEffect, useState } from 'react'
import { isLoaded, receivedRecords } from '@/core/records'
import { findKind } from '@/data/sync'
import { outboxDeadletter } from '@/data/sync/outbox/outboxDeadletter'
import type { DeadLetter } from '@/data/sync/syncDatabase'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { nameOf } from '@/shared/components/recordWords'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import './DeadletterDialog.css'

/** The backend's own words first: they say most. */
export function reasonText(t: Translate, { errorMessage, reason, status }: Partial<DeadLetter>): string {
  if (errorMessage) return errorMessage
  if (!reason) return t('deadletter.row.unknownReason', 'The server did not say why.')
  return status ? `${reason} (HTTP ${status})` : reason
}

function titleOf({ type, entityId }: DeadLetter): string {
  const kind = findKind(type)
  return (kind && isLoaded(kind) && nameOf(receivedRecords.read(kind.key, entityId))) || `${type} ${entityId}`
}

const newestFirst = (one: DeadLetter, other: DeadLetter) => other.deadAt - one.deadAt

/** Changes that the backend refused for good: each can be sent again or let go. */
export function DeadletterDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const [letters, setLetters] = useState<readonly DeadLetter[] | null>(null)
  const load = useCallback(
    () =>
      outboxDeadletter.getAll().then(
        (found) => (found.length ? setLetters(found) : onClose()),
        () => onClose(), // without the store there is nothing to review
      ),
    [onClose],
  )
  useEffect(() => void load(), [load])
  if (!letters) return null

  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={t('deadletter.title', 'Not in the cloud')}
      description={t(
        'deadletter.explain',
        'The server refused these changes. They are safe on this device, and everything else goes on syncing.',
      )}
      actions={
        <>
          {letters.length > 1 && (
            <Button onClick={() => void outboxDeadletter.retry(letters).then(load)}>
              {t('deadletter.retryAll', 'Send all again')}
            </Button>
          )}
          <Button onClick={onClose}>{t('ui.close', 'Close')}</Button>
        </>
      }
    >
      <ul>
        {letters.toSorted(newestFirst).map((letter) => (
          <li key={letter.type + letter.entityId} className="deadletter">
            <div className="grow">
              <b>{titleOf(letter)}</b>
              <p className="muted">
                {[reasonText(t, letter), ageText(t, new Date(letter.deadAt).toISOString())]
                  .filter(Boolean)
                  .join(' · ')}
              </p>
            </div>
            <Button size="sm" onClick={oncePerPress(() => void outboxDeadletter.retry([letter]).then(load))}>
              {t('deadletter.row.retry', 'Send again')}
            </Button>
            <Button
              size="sm"
              variant="quiet"
              onClick={oncePerPress(() => void outboxDeadletter.discard(letter).then(load))}
            >
              {t('deadletter.row.discard', 'Let go')}
            </Button>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
