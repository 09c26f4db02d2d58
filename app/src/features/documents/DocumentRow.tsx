import { Cloud, CloudAlert, CloudCheck, CloudUpload, Ellipsis } from 'lucide-react'
import { memo, useRef } from 'react'
import { pictureOf } from '@/data/documents/services/documentFiles'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { documentIcon } from '@/shared/components/documents/documentIcon'
import { useIsNear } from '@/shared/hooks/ui/useIsNear'
import { formatDate } from '@/shared/utils/dates'
import { formatFileSize } from '@/shared/utils/fileSize'
import { typeName } from './PlaceFields'
import { SmallPicture } from './SmallPicture'
import type { UploadState } from './useUploads'
import { rowIdOf } from './useWantedDocument'
import './DocumentRow.css'

/** The icon of a document. A picture shows itself, once its row comes near the window. */
function Mark({ document, projectId }: Pick<DocumentRowProps, 'document' | 'projectId'>) {
  const place = useRef<HTMLSpanElement>(null)
  const isNear = useIsNear(place)
  const picture = pictureOf(document, projectId)
  const Icon = documentIcon(document)
  return (
    <span ref={place} className="mark">
      <Icon aria-hidden="true" />
      {picture && isNear && <SmallPicture key={picture} src={picture} />}
    </span>
  )
}

type SyncState = UploadState | 'synced' | 'local_only'

const syncIcons = { synced: CloudCheck, syncing: CloudUpload, error: CloudAlert, local_only: Cloud }
const syncClasses = {
  synced: 'text-success',
  syncing: 'is-syncing',
  error: 'text-error',
  local_only: 'muted',
}

function syncName(t: Translate, state: SyncState): string {
  switch (state) {
    case 'synced':
      return t('documents.synced', 'Synced')
    case 'syncing':
      return t('documents.syncing', 'Syncing...')
    case 'error':
      return t('documents.syncError', 'Sync error')
    case 'local_only':
      return t('documents.localOnly', 'Local only')
  }
}

interface DocumentRowProps {
  projectId: string
  document: ProjectDocument
  /** The upload of the file to the cloud, as long as this device has to send it. */
  upload?: UploadState | undefined
  onOpen: (document: ProjectDocument) => void
  onMenu: (id: string, button: Element) => void
}

export const DocumentRow = memo(function DocumentRow({
  projectId,
  document,
  upload,
  onOpen,
  onMenu,
}: DocumentRowProps) {
  const { t, locale } = useTranslation()
  const {
    id,
    kind,
    file_name,
    document_type,
    notes,
    file_size,
    updated_at,
    version = 1,
    sync_status = 'local_only',
    cloud_path = '',
  } = document
  const sync = upload ?? (cloud_path.startsWith('http') ? 'synced' : sync_status)
  const Sync = syncIcons[sync]
  return (
    <li className="document-row">
      <button type="button" id={rowIdOf(id)} className="open" onClick={() => onOpen(document)}>
        <Mark document={document} projectId={projectId} />
        <span className="words">
          <b className="clip">{file_name}</b>
          <small className="muted clip">
            {[typeName(t, document_type), notes].filter(Boolean).join(' · ')}
          </small>
        </span>
      </button>
      <span className="fact muted desk">{version > 1 && `v${version}`}</span>
      <span className="fact muted desk">{kind === 'file' && formatFileSize(file_size, locale)}</span>
      <span className="fact muted desk">{formatDate(updated_at)}</span>
      <span className={`sync ${syncClasses[sync]}`}>
        {kind === 'file' && <Sync role="img" aria-label={syncName(t, sync)} />}
      </span>
      <IconButton
        icon={Ellipsis}
        label={t('documents.actions', 'Actions for {name}', { name: file_name })}
        onClick={({ currentTarget }) => onMenu(id, currentTarget)}
      />
    </li>
  )
})
