import { Cloud, CloudCheck, Ellipsis, File, FileImage, FileText, Link } from 'lucide-react'
import { memo } from 'react'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { formatFileSize } from '@/shared/utils/fileSize'
import { typeName } from './PlaceFields'
import './DocumentRow.css'

function iconOf({ kind, file_type = '' }: ProjectDocument) {
  if (kind === 'link') return Link
  if (file_type.startsWith('image/')) return FileImage
  return file_type === 'application/pdf' ? FileText : File
}

interface DocumentRowProps {
  document: ProjectDocument
  onOpen: (document: ProjectDocument) => void
  onMenu: (id: string, button: Element) => void
}

export const DocumentRow = memo(function DocumentRow({ document, onOpen, onMenu }: DocumentRowProps) {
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
    sync_status,
  } = document
  const Icon = iconOf(document)
  const isSynced = sync_status === 'synced'
  const Sync = isSynced ? CloudCheck : Cloud
  return (
    <li className="document-row">
      <button type="button" className="open" onClick={() => onOpen(document)}>
        <Icon aria-hidden="true" />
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
      <span className={isSynced ? 'sync text-success' : 'sync muted'}>
        {kind === 'file' && (
          <Sync
            role="img"
            aria-label={isSynced ? t('documents.synced', 'Synced') : t('documents.localOnly', 'Local only')}
          />
        )}
      </span>
      <IconButton
        icon={Ellipsis}
        label={t('documents.actions', 'Actions for {name}', { name: file_name })}
        onClick={({ currentTarget }) => onMenu(id, currentTarget)}
      />
    </li>
  )
})
