/*
 * Reads a copy by its name, compares it with the current record and lists what compareCopy
 * returns, with both values for each line. The state of the query decides what else shows: a
 * skeleton while it loads, a request for the password where the copy is locked, or a message where
 * reading failed. The dialog itself writes nothing back; for a closed record it only explains
 * where to go on.
 */
import { useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { isClosedRecord } from '@/data/changes'
import { expenses } from '@/data/records/expenses'
import { LockedBackupError } from '@/data/storage-service/packBackup'
import { useTranslation } from '@/i18n'
import { Button, Dialog, InlineErrorMessage, Skeleton } from '@/shared/components'
import { capitalized, fieldName, nameOf } from '@/shared/components/recordWords'
import { eventBus } from '@/shared/services/eventBus'
import { compareCopy } from '../logic/compareCopy'
import { readConflictCopy } from './readConflictCopy'

interface ConflictCopyDialogProps {
  /** The name of the copy in the cloud. */
  name: string
  onClose: () => void
}

/** Shows a copy of a record in words, beside what stands now: of what is closed, this is the way to enter it again. */
export function ConflictCopyDialog({ name, onClose }: ConflictCopyDialogProps) {
  const { t } = useTranslation()
  const uid = useCurrentUid() ?? ''
  // found has three states: undefined while there is no answer yet, null where the read ended
  // without a copy, else the copy with its kind and the current record. The key holds the uid, so
  // one user's copy isn't shown to another from the cache.
  const { data: found, error } = useQuery({
    queryKey: ['conflict-copy', uid, name],
    queryFn: () => readConflictCopy(uid, name),
  })
  // Kept apart from other errors because the user can resolve it: it brings the unlock button and
  // its own text, and holds back the message about the network.
  const isLocked = error instanceof LockedBackupError
  // Also empty while loading and after a failure, so the text that both are the same has to check
  // found as well.
  const lines = found ? compareCopy(t, found) : []
  // Where the record no longer exists there is no current state to judge, so it doesn't count as
  // closed and the dialog has no description.
  const isClosed = !!found?.current && isClosedRecord(found.kind, found.current)
  // The first name that isn't empty wins: the current one, then that in the copy, then the word
  // for the kind. A deleted record thus still goes by its old name. Without a copy this stays
  // empty, and the dialog takes its general title.
  const title =
    found && (nameOf(found.current) || nameOf(found.copy) || capitalized(fieldName(t, found.kind.key)))
  // An error can leave found undefined, so the skeleton also checks that there is none. In the
  // list, a dash stands only for null or undefined; an empty text is shown as it is.
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={560}
      title={title || t('settings.conflictCopy.title', 'A copy from before a conflict')}
      description={
        isClosed
          ? found.kind.key === expenses.key
            ? t(
                'settings.conflictCopy.finalExpense',
                'This is final. If the copy is right, go back to the draft of the expense and correct it there.',
              )
            : t(
                'settings.conflictCopy.closed',
                'This no longer changes. What is only in the copy can be entered again elsewhere, such as in a new invoice.',
              )
          : undefined
      }
      actions={
        <>
          {isLocked && (
            <Button onClick={() => eventBus.publish('encryption:unlock')}>
              {t('settings.conflictCopy.unlock', 'Unlock')}
            </Button>
          )}
          <Button onClick={onClose}>{t('ui.close', 'Close')}</Button>
        </>
      }
    >
      {found === undefined && !error && <Skeleton lines={3} />}
      {isLocked && <p>{t('settings.conflictCopy.locked', 'Enter your encryption password to read it.')}</p>}
      {(found === null || (!!error && !isLocked)) && (
        <InlineErrorMessage
          message={t('settings.conflictCopy.failed', 'The copy can’t be read now. Try again with a network.')}
        />
      )}
      {found && !lines.length && (
        <p className="secondary">
          {t('settings.conflictCopy.same', 'The copy is the same as what stands now.')}
        </p>
      )}
      <ul>
        {lines.map(({ key, title: what, inCopy, now }) => (
          <li key={key} className="border-t border-line-subtle py-2 text-sm first:border-t-0">
            <p className="font-medium">{what}</p>
            <p>{t('settings.conflictCopy.inCopy', 'In the copy: {value}', { value: inCopy ?? '–' })}</p>
            <p className="muted">{t('settings.conflictCopy.now', 'Now: {value}', { value: now ?? '–' })}</p>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
