/*
 * Lists the backups the device holds and lets the user look into, restore or delete each one. The
 * list is read once on mounting and again whenever the restore dialog closes; a deletion only
 * takes its row out of the list in memory. Each of the three actions first puts a backup into its
 * own state, which opens the matching dialog, and closing sets it back to null. Backups with a
 * lasting key cannot be deleted here, and their button says why.
 */
import { Eye, RotateCcw, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { getAppState } from '@/core/state'
import {
  type BackupSummary,
  deleteDeviceBackup,
  listDeviceBackups,
  storageText,
} from '@/data/storage-service'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Dialog, IconButton, InlineErrorMessage, Skeleton } from '@/shared/components'
import { useStorageActionsContext } from '@/shared/contexts/appContexts'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { ageText } from './ageText'

/**
 * The list starts with 10 rows, and each press for older ones adds ten times as many: 10, 110,
 * 210.
 */
const shownAtOnce = 10
/** Written anew all the time; deleting one would change nothing. */
const lasting = ['opfs:latest', 'opfs:previous', 'legacy:local']

/**
 * A backup without a timestamp, or with 0, shows a dash instead of a date.
 */
const timeText = ({ timestamp }: BackupSummary) => (timestamp ? new Date(timestamp).toLocaleString() : '–')

/**
 * A backup that is not full goes by its first project name, or by an empty string if the preview
 * holds none.
 */
function nameOf(t: Translate, { type, preview }: BackupSummary): string {
  return type === 'full' ? t('dashboard.backups.all', 'Everything') : (preview.projectNames[0] ?? '')
}

/** What the device kept by itself, to look into, restore or delete. */
export default function AutoBackups() {
  const { t } = useTranslation()
  // Null means not read yet and shows the skeleton; an empty list means read and nothing found.
  // The two must stay apart, or the note that there are no backups would flash up while loading.
  const [backups, setBackups] = useState<readonly BackupSummary[] | null>(null)
  const [hasFailed, setHasFailed] = useState(false)
  const [limit, setLimit] = useState(shownAtOnce)
  const [previewed, setPreviewed] = useState<BackupSummary | null>(null)
  const [toRestore, setToRestore] = useState<BackupSummary | null>(null)
  const [toDelete, setToDelete] = useState<BackupSummary | null>(null)

  // The failure is handled in the second argument of then, so callers need no catch of their own.
  // A list that is already shown stays when a later read fails.
  const load = () =>
    listDeviceBackups().then(setBackups, (error: unknown) => {
      reportWarn({ message: 'The backups could not be listed', error, source: 'AutoBackups' })
      setHasFailed(true)
    })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once; a restore reads them again
  useEffect(() => void load(), [])

  // Closes the question first, then deletes. The row goes only when the service reports success;
  // otherwise it stays and a toast says so. Rows are compared by identity, so a list read anew in
  // the meantime is left as it is.
  const remove = async (backup: BackupSummary) => {
    setToDelete(null)
    if (await deleteDeviceBackup(backup.storageKey))
      setBackups((before) => before?.filter((other) => other !== backup) ?? null)
    else
      showToast({
        type: 'error',
        message: t('dashboard.backups.notDeleted', 'The backup was not deleted. Try again.'),
      })
  }

  return (
    <section className="mt-8 max-w-195">
      <h2 className="mb-2 text-base font-semibold">{t('dashboard.backups.title', 'Automatic backups')}</h2>
      {hasFailed && (
        <InlineErrorMessage
          message={t(
            'dashboard.backups.failed',
            'The backups could not be read. Reload the page to try again.',
          )}
        />
      )}
      {!backups && !hasFailed && <Skeleton lines={3} />}
      {backups?.length === 0 && (
        <p className="muted">
          {t(
            'dashboard.backups.none',
            'None yet. The first one follows a few seconds after your first change.',
          )}
        </p>
      )}
      {backups && backups.length > 0 && (
        <ul className="ui-card">
          {backups.slice(0, limit).map((backup) => (
            <li
              key={backup.storageKey}
              className="line border-line-subtle py-1 pr-1.5 pl-3.5 not-first:border-t text-sm"
            >
              <div className="grow">
                <p className="clip font-medium">{nameOf(t, backup)}</p>
                <p className="clip muted text-xs" title={timeText(backup)}>
                  {storageText(backup.source)}
                  {backup.timestamp && `, ${ageText(t, new Date(backup.timestamp).toISOString())}`}
                </p>
              </div>
              <IconButton
                icon={Eye}
                label={t('dashboard.backups.preview', 'Look inside')}
                onClick={() => setPreviewed(backup)}
              />
              <IconButton
                icon={RotateCcw}
                label={t('dashboard.backups.restore', 'Restore')}
                onClick={() => setToRestore(backup)}
              />
              <IconButton
                icon={Trash2}
                label={t('dashboard.menu.delete', 'Delete')}
                disabledReason={
                  lasting.includes(backup.storageKey)
                    ? t('dashboard.backups.lasting', 'This one is replaced by itself')
                    : undefined
                }
                onClick={() => setToDelete(backup)}
              />
            </li>
          ))}
        </ul>
      )}
      {backups && backups.length > limit && (
        <Button variant="quiet" className="mt-2" onClick={() => setLimit(limit + 10 * shownAtOnce)}>
          {t('dashboard.backups.more', 'Show older ones')}
        </Button>
      )}
      {previewed && <Preview backup={previewed} onClose={() => setPreviewed(null)} />}
      {toRestore && (
        <RestoreDialog
          backup={toRestore}
          onClose={() => {
            // Runs after a restore as well as after cancelling. The list is read again because a
            // restore can add a backup: the copy of how things were before it.
            setToRestore(null)
            void load()
          }}
        />
      )}
      <ConfirmDialog
        isOpen={toDelete !== null}
        isDestructive
        title={t('dashboard.backups.deleteTitle', 'Delete this backup?')}
        message={toDelete && `${nameOf(t, toDelete)}, ${timeText(toDelete)}`}
        confirmText={t('dashboard.backups.delete', 'Delete backup')}
        onConfirm={() => toDelete && void remove(toDelete)}
        onCancel={() => setToDelete(null)}
      />
    </section>
  )
}

/**
 * Shared by both dialogs. They are mounted only while a backup is set, which is why they are open
 * from the start.
 */
interface BackupDialogProps {
  backup: BackupSummary
  onClose: () => void
}

function Preview({ backup, onClose }: BackupDialogProps) {
  const { t } = useTranslation()
  const { projectNames, projects, contacts } = backup.preview
  // The preview may name fewer projects than it counts: with 12 projects and 5 names, the last
  // line speaks of 7 more.
  const others = projects - projectNames.length
  return (
    <Dialog isOpen onClose={onClose} title={nameOf(t, backup)} description={timeText(backup)} width={440}>
      <ul className="list-disc pl-5">
        {projectNames.map((name, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: names can be the same, and never move
          <li key={index}>{name || t('project.untitled', 'Untitled project')}</li>
        ))}
        {others > 0 && <li>{t('dashboard.backups.others', '{count} more projects', { count: others })}</li>}
        {contacts > 0 && <li>{t('dashboard.backups.contacts', '{count} contacts', { count: contacts })}</li>}
      </ul>
    </Dialog>
  )
}

/**
 * Asks before restoring and words the question by what will happen: everything goes back, one
 * project goes back, or a project that is gone returns.
 */
function RestoreDialog({ backup, onClose }: BackupDialogProps) {
  const { t } = useTranslation()
  const { restoreFromDeviceBackup } = useStorageActionsContext()
  const [isBusy, setIsBusy] = useState(false)
  // Stays busy until the restore has ended, and only then closes. Busy is not reset, as closing
  // unmounts the dialog.
  const restore = async () => {
    setIsBusy(true)
    await restoreFromDeviceBackup(backup.storageKey) // says itself how it went
    onClose()
  }
  // Read straight from the state at render, without subscribing. It matters only for backups of a
  // single project, since full ones have their own wording.
  const isThere = getAppState().projects.some(({ id }) => id === backup.projectId)
  return (
    <ConfirmDialog
      isOpen
      busy={isBusy}
      title={t('dashboard.backups.restoreTitle', 'Restore {name}?', { name: nameOf(t, backup) })}
      message={
        backup.type === 'full'
          ? t(
              'dashboard.backups.restoreAll',
              'Everything goes back to {time}. A copy of how it is now is kept here.',
              { time: timeText(backup) },
            )
          : isThere
            ? t(
                'dashboard.backups.restoreProject',
                'The project goes back to {time}. A copy of how it is now is kept here.',
                { time: timeText(backup) },
              )
            : t('dashboard.backups.restoreGone', 'The project comes back as it was at {time}.', {
                time: timeText(backup),
              })
      }
      confirmText={t('dashboard.backups.restore', 'Restore')}
      onConfirm={() => void restore()}
      onCancel={onClose}
    />
  )
}
