/*
 * Withdraws the consent to cloud sync, but first brings the files onto this device that would be
 * lost with the server's copy. One press runs through fetching, ending the sharing if wished,
 * withdrawing and reading the consent anew. If files can't be fetched, the run stops and names
 * them, and a second press goes on without them. Cancelling works while files are being fetched,
 * and no longer once the server is at work.
 */
import { useRef, useState } from 'react'
import { useMutation } from '@/core/query'
import { fetchFiles, type NamedFile } from '@/core/records/fetchFiles'
import { readCloudSyncConsent } from '@/data/auth'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import { withdrawConsent } from '@/data/auth/consents'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, Notice, ProgressBar } from '@/shared/components'
import { nameOf } from '@/shared/components/recordWords'
import { showToast } from '@/shared/services/showToast'
import { useOwnSharedProjects } from '../hooks/useOwnSharedProjects'

/**
 * The notice names this many at most: of seven names it shows five and then an ellipsis.
 */
const mostNames = 5

/** An expense has no name of its own: its vendor stands for it. */
const nameOfOwner = ({ record, path }: NamedFile) =>
  nameOf(record) || String((record as { vendor?: string }).vendor || path.split('/').at(-1))

/** What only the cloud has comes onto this device first: afterwards it would be gone. */
export function WithdrawSyncDialog({ uid, onClose }: { uid: string; onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  // Off at first, so shared projects stay for the others unless the person ticks the box.
  const [endsSharing, setEndsSharing] = useState(false)
  // Null means that no fetch is running, a number is its progress. Zero is therefore a running
  // fetch, and a test for truthiness would miss the start.
  const [fetched, setFetched] = useState<number | null>(null)
  const [lost, setLost] = useState<readonly NamedFile[]>([])
  // Lets cancel reach the controller of the current run; a ref does so without another render.
  const fetching = useRef<AbortController>(null)
  const shared = useOwnSharedProjects()

  const withdraw = useMutation({
    async mutationFn() {
      // Each run needs a new controller, since one that was aborted stays aborted.
      const abort = new AbortController()
      fetching.current = abort
      const missing = await fetchFiles({ signal: abort.signal, onProgress: setFetched })
      // Ends the part that can be cancelled. The check below compares counts: the first press
      // finds 2 missing, and 2 > 0 stops and lists them. On the second press 2 > 2 is false and
      // the withdrawal goes on, while a third missing file would stop it again with the new list.
      setFetched(null)
      // Whoever has read which ones these are may let them go.
      if (missing.length > lost.length) return setLost(missing)
      // Comes before the withdrawal. If one project can't be ended, the error leaves the function
      // and the consent is still in place. Projects already ended by then stay ended.
      if (endsSharing) {
        const { stopSharing } = await import('@/core/collab/sharedProjectsDriver')
        for (const { id } of shared) await stopSharing(id)
      }
      await withdrawConsent('cloud_sync')
      // Forces a fresh read before the dialog closes, so that the device does not go on with the
      // consent it had.
      await readCloudSyncConsent(uid, { force: true })
      onClose()
    },
    // Clears the progress, or the dialog would go on showing a fetch that is over. Nothing is
    // reported after a cancel, because the person ended that run and the dialog is closed.
    onError(error) {
      setFetched(null)
      if (!fetching.current?.signal.aborted)
        showToast({ type: 'error', message: mapAuthErrorMessage(error as Error, t) })
    },
  })
  const isFetching = fetched !== null
  // Covers three states. A run that is not fetching is left alone, a fetch is aborted, and without
  // a run the dialog simply closes.
  const cancel = () => {
    if (withdraw.isLoading && !isFetching) return // The server is erasing.
    fetching.current?.abort()
    onClose()
  }
  // Several files can belong to one record, so equal names are merged. The count in the notice is
  // that of the files: three files of one record read as 3 files with one name.
  const names = [...new Set(lost.map(nameOfOwner))]
  return (
    <Dialog
      isOpen
      onClose={cancel}
      width={440}
      role="alertdialog"
      title={t('account.consents.withdrawTitle', 'Withdraw the consent to cloud sync?')}
      description={t(
        'account.consents.withdrawText',
        'The server erases its copy of your data, but not what you agreed on with others, such as contracts. Links to published call sheets stop working. Your account stays, and so does everything on this device; other devices no longer get your changes.',
      )}
      actions={
        <>
          <Button onClick={cancel} disabled={withdraw.isLoading && !isFetching}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button variant="danger" busy={withdraw.isLoading} onClick={() => withdraw.mutate()}>
            {lost.length
              ? t('account.consents.withdrawAnyway', 'Withdraw without them')
              : t('account.consents.withdraw', 'Withdraw')}
          </Button>
        </>
      }
    >
      {isFetching && (
        <>
          <p>{t('account.consents.fetching', 'First, your files come onto this device.')}</p>
          <ProgressBar
            value={fetched}
            label={t('account.consents.fetching', 'First, your files come onto this device.')}
          />
        </>
      )}
      {lost.length > 0 && !isFetching && (
        <Notice tone="warning">
          {tPlural(
            'account.consents.lost',
            lost.length,
            {
              one: '{count} file is neither here nor can it be fetched: {names}. Another device may have it. The cloud forgets it.',
              other:
                '{count} files are neither here nor can they be fetched: {names}. Another device may have them. The cloud forgets them.',
            },
            { names: [...names.slice(0, mostNames), ...(names.length > mostNames ? ['…'] : [])].join(', ') },
          )}
        </Notice>
      )}
      {shared.length > 0 && (
        <>
          <p>
            {t(
              'account.consents.sharedStay',
              'Projects that others plan with you stay on the server for them.',
            )}
          </p>
          <Checkbox checked={endsSharing} onChange={setEndsSharing}>
            {t('account.consents.endSharing', 'Stop sharing them: they disappear for the others.')}
          </Checkbox>
        </>
      )}
    </Dialog>
  )
}
