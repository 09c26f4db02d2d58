/*
 * Opens a dialog for a batch of files that were just shared and asks what each of them is.
 * ShareReview reads the batch and mounts Review when it holds files; Review takes the choices from
 * useFileSorting and the destinations from useShareRouting. Saving sends the ready files to their
 * places. Whatever is left when the dialog closes goes through leave, which hands it to the inbox.
 */
import { Inbox } from 'lucide-react'
import { useEffect, useState } from 'react'
import { readShareBatch } from '@/data/share'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { saveLabel } from './categories'
import { SetAllField } from './SetAllField'
import { SharedFileRow } from './SharedFileRow'
import { useFileSorting } from './useFileSorting'
import { useShareReviewBatch } from './useShareReviewBatch'
import { useShareRouting } from './useShareRouting'
import { fromStaged, inOrder, type WaitingFile } from './waitingFiles'

/** Asks what each file is that came from another application. */
export function ShareReview({ onGo }: { onGo: (path: string) => void }) {
  const { batchId, close } = useShareReviewBatch()
  const [batch, setBatch] = useState<{ id: string; files: WaitingFile[] } | null>(null)
  // Reading takes time, and another batch may arrive meanwhile. The cleanup marks the earlier read
  // as old, so its late answer cannot replace the newer files.
  useEffect(() => {
    if (!batchId) return
    let isOld = false
    readShareBatch(batchId).then(
      (files) => {
        if (!isOld) setBatch({ id: batchId, files: inOrder(files.map(fromStaged)) })
      },
      (error: unknown) =>
        reportError({ message: 'Shared files could not be read', error, source: 'ShareReview' }),
    )
    return () => {
      isOld = true
    }
  }, [batchId])
  // The state may still hold the batch before, so the ids must match before anything shows. An
  // empty batch or a failed read opens no dialog. The key mounts Review afresh for each batch,
  // which drops choices and hidden files of the last one.
  return (
    batchId !== null &&
    batch?.id === batchId &&
    batch.files.length > 0 && <Review key={batchId} all={batch.files} onGo={onGo} onClose={close} />
  )
}

/** Begin and ending of a long name: the whole one stands in its row. */
const shortName = (name: string) => (name.length > 32 ? `${name.slice(0, 20)}…${name.slice(-9)}` : name)

interface ReviewProps {
  all: readonly WaitingFile[]
  onGo: (path: string) => void
  onClose: () => void
}

/**
 * The dialog for one batch. Its files come from the sorting and not from the prop, so saved and
 * deleted ones drop out of the list.
 */
function Review({ all, onGo, onClose }: ReviewProps) {
  const { t, tPlural } = useTranslation()
  const routing = useShareRouting(onGo)
  const sorting = useFileSorting(all, routing)
  const { files, ready, incomplete, isSaving } = sorting

  /** Closes; whatever has no place yet waits in the inbox, at the latest on this device. */
  const leave = (rest: readonly WaitingFile[]) => {
    // Closes first, so the dialog does not wait for the inbox. Files without a staged copy are
    // skipped when deferring, and the toast is left out where the inbox is already on screen.
    onClose()
    if (!rest.length) return
    void routing.deferToInbox(rest.flatMap(({ staged }) => staged ?? []))
    if (location.pathname === '/shared-documents') return
    showToast({
      message: tPlural('shareInbox.waiting', rest.length, {
        one: '{count} file waits in the inbox',
        other: '{count} files wait in the inbox',
      }),
      action: { label: t('shareInbox.open', 'Open'), onClick: () => onGo('/shared-documents') },
    })
  }
  /** What has its place already is saved there. */
  const moveRest = async () => {
    // Only files that really left are answered by save, so failed ones and further call sheets go
    // to the inbox with the undecided ones.
    const saved = ready.length ? await sorting.save() : []
    leave(files.filter((file) => !saved.includes(file)))
  }
  const save = async () => {
    // A call sheet opens its import on another page, so the dialog has to close afterwards even if
    // files remain.
    const opensImport = ready.some((file) => sorting.choiceOf(file)?.category === 'callSheet')
    const saved = await sorting.save()
    // Here files is still the list from before saving, so the saved ones must be taken out by
    // hand.
    const rest = files.filter((file) => !saved.includes(file))
    // Of three files with two ready receipts, one remains after saving and the dialog stays open
    // for it. Had one of the ready files been a call sheet, the dialog would close and the
    // remaining file would go to the inbox.
    if (opensImport || !rest.length) leave(rest)
  }

  return (
    <Dialog
      isOpen
      width={720}
      keepOpenOutside
      title={t('shareInbox.review.title', 'What are you uploading?')}
      description={tPlural('shareInbox.review.count', files.length, {
        one: '{count} file, kept on this device',
        other: '{count} files, kept on this device',
      })}
      summary={
        incomplete &&
        (sorting.choiceOf(incomplete)?.category === 'callSheet'
          ? t('shareInbox.needsProject', '{file} still needs its project.', {
              file: shortName(incomplete.name),
            })
          : t('shareInbox.needsItem', '{file} still needs its item.', { file: shortName(incomplete.name) }))
      }
      onClose={() => leave(files)}
      actions={
        <>
          <Button icon={Inbox} disabled={isSaving} onClick={() => void moveRest()}>
            {t('shareInbox.moveRest', 'Move rest to inbox')}
          </Button>
          {routing.standing.length > 0 && (
            <Button variant="primary" disabled={!ready.length || isSaving} onClick={() => void save()}>
              {saveLabel(ready.length, { t, tPlural })}
            </Button>
          )}
        </>
      }
    >
      <SetAllField sorting={sorting} routing={routing} />
      <ul className="share-files">
        {files.map((file) => (
          <SharedFileRow
            key={file.id}
            file={file}
            choice={sorting.choiceOf(file)}
            routing={routing}
            onChoose={sorting.choose}
            onRemove={(gone) => {
              // The count is from before the removal, so 1 means that this was the last file. It
              // calls onClose and not leave, because leave would hand the deleted file to the
              // inbox.
              void sorting.remove(gone)
              if (files.length === 1) onClose()
            }}
          />
        ))}
      </ul>
    </Dialog>
  )
}
