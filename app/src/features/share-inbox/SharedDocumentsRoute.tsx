/*
 * Shows the inbox: files that lie on this device together with the shared documents from the
 * records. Both sources are joined into one list, which useFileSorting narrows to what is still
 * waiting and useShareRouting can bring to its place. The staged files are read when the page
 * opens and again whenever they change. Saving and deleting run through the sorting, as in the
 * dialog for a fresh batch, but here the page stays where it is.
 */
import { Inbox } from 'lucide-react'
import { useCallback, useEffect, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { useRecords } from '@/core/records'
import { sharedDocuments } from '@/data/records/sharedDocuments'
import { listStagedFiles, type StagedFile } from '@/data/share'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, PageHeader } from '@/shared/components'
import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'
import { saveLabel } from './categories'
import { SetAllField } from './SetAllField'
import { SharedFileRow } from './SharedFileRow'
import { useFileSorting } from './useFileSorting'
import { useShareRouting } from './useShareRouting'
import { joinWaitingFiles } from './waitingFiles'
import './SharedDocumentsRoute.css'

/** Files that wait on this device; null until they are read. */
function useStagedFiles(): readonly StagedFile[] | null {
  // Null means not read yet and an empty list means nothing there. The page needs the difference,
  // or it would claim to be empty while still reading.
  const [files, setFiles] = useState<readonly StagedFile[] | null>(null)
  useEffect(() => {
    // Runs once at the start and again on each 'share:staged-changed'. A failed read keeps the
    // list that is already shown; if there was none, it becomes empty, so the page does not stay
    // blank.
    const read = () =>
      void listStagedFiles().then(setFiles, (error: unknown) => {
        reportError({ message: 'Shared files could not be read', error, source: 'SharedDocumentsRoute' })
        setFiles((before) => before ?? [])
      })
    read()
    // The subscription hands back its own end, which the effect uses as cleanup.
    return eventBus.subscribe('share:staged-changed', read)
  }, [])
  return files
}

/** Everything that was shared into the application and has no place there yet. */
export default function SharedDocumentsRoute() {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  // Keeps the same function as long as navigate is the same, so hooks that take it see no change
  // on every render.
  const go = useCallback((path: string) => void navigate(path), [navigate])
  const staged = useStagedFiles()
  const documents = useRecords(sharedDocuments)
  // Documents from the records show at once, even while the staged files are still being read. The
  // memo keeps the joined list stable until one of the sources changes.
  const all = useMemo(() => joinWaitingFiles(staged ?? [], documents), [staged, documents])
  const routing = useShareRouting(go)
  const sorting = useFileSorting(all, routing)
  // The page header and the list below use files and not all, so the buttons disappear together
  // with the last row, also while a deletion can still be undone.
  const { files, ready, isSaving } = sorting
  return (
    <div className="share-inbox">
      <PageHeader
        tour="shared-documents"
        title={t('navigation.pages.sharedDocuments', 'Inbox')}
        subtitle={
          <span className="desk">{t('shareInbox.subtitle', 'Files that you shared from other apps')}</span>
        }
        actions={
          files.length > 0 && (
            <>
              <SetAllField sorting={sorting} routing={routing} />
              <Button
                variant="primary"
                disabled={!ready.length || isSaving}
                onClick={() => void sorting.save()}
              >
                {saveLabel(ready.length, { t, tPlural })}
              </Button>
            </>
          )
        }
      />
      <div data-tour="shared-files">
        {files.length > 0 ? (
          <ul className="ui-card">
            {files.map((file) => (
              <SharedFileRow
                key={file.id}
                showsDay
                file={file}
                choice={sorting.choiceOf(file)}
                routing={routing}
                onChoose={sorting.choose}
                onRemove={(gone) => void sorting.remove(gone)}
                onOpenTools={() => go('/pdf-tools')}
              />
            ))}
          </ul>
        ) : (
          staged && (
            <EmptyState
              icon={Inbox}
              title={t('shareInbox.empty.title', 'Nothing waits here')}
              description={t(
                'shareInbox.empty.text',
                'Share a call sheet, a receipt or a photo from another app on your phone, and choose Kelvora. For that you need the app from a store.',
              )}
            />
          )
        )}
      </div>
    </div>
  )
}
